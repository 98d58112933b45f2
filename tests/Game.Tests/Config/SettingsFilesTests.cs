/*
 * Checks the shipped settings files against the game's records, and how files, local files and
 * environment variables are combined with default values. Some tests read the files as shipped,
 * while others write their own through TestFiles before they ask ConfigController for a record.
 * AssertKnown compares field names by walking through two JSON trees side by side.
 */
namespace Lexora.Game.Tests.Config;

public sealed class SettingsFilesTests : StageTest
{
    [Fact]
    public void Shipped_settings_files_contain_only_known_fields()
    {
        var records = ConfigController.Instance.GetAllConfigs().ToDictionary(record => record.GetType().Name);
        foreach (var file in Directory.GetFiles(Path.Combine(Files.ContentFolder, "settings")))
        {
            // Comments must be skipped explicitly, because JsonDocument rejects them by default.
            using var written = JsonDocument.Parse(
                File.ReadAllBytes(file),
                new() { CommentHandling = JsonCommentHandling.Skip }
            );
            // The part before the first dot is the class name, so GameplaySettings.local.json is
            // checked against GameplaySettings too. A file without a matching record fails at the
            // dictionary lookup.
            var name = Path.GetFileName(file).Split('.')[0];
            AssertKnown(written.RootElement, JsonDocument.Parse(records[name].GetJson()).RootElement, name);
        }
    }

    [Fact]
    public void Tips_in_ads_explain_a_feature_only_after_it_is_unlocked()
    {
        var settings = ConfigController.GetEditorConfig<GameplaySettings>()!;
        Dictionary<string, int> unlockLevels = new()
        {
            ["HOUSE_AD_1"] = settings.dailyChallenges,
            ["HOUSE_AD_10"] = settings.dailyChallenges,
            ["HOUSE_BANNER_6"] = settings.dailyChallenges,
            ["HOUSE_AD_2"] = settings.colorLevels,
            ["HOUSE_BANNER_4"] = settings.colorLevels,
            ["HOUSE_AD_5"] = settings.gluedTiles,
            ["HOUSE_AD_6"] = settings.screwdriver,
            ["HOUSE_AD_11"] = settings.energySystem,
            ["HOUSE_BANNER_5"] = settings.energySystem,
        };
        var afterLevel = ConfigController.GetEditorConfig<MediationSettings>()!.afterLevel;
        // A tip may start at the unlock level itself, but not below it. A tip without an entry in
        // afterLevel fails the test as well.
        Assert.All(unlockLevels, tip => Assert.InRange(afterLevel[tip.Key], tip.Value, int.MaxValue));
    }

    [Fact]
    public void Fields_missing_in_a_settings_file_keep_their_default_values()
    {
        using var files = new TestFiles();
        files.WriteSettings<GameplaySettings>("""{ "gluedTiles": 7, "hintButtonPlacement": "Center" }""");
        File.WriteAllText(
            Path.Combine(Files.ContentFolder, "settings", "GameplaySettings.local.json"),
            """{ "coinEconomy": 4, "gluedTiles": 8 }"""
        );

        var settings = ConfigController.Instance.GetConfig<GameplaySettings>();

        // The local file wins where both have a field, so gluedTiles is 8 and not 7. The placement
        // is only in the first file and coinEconomy only in the local one, and both are kept.
        Assert.Equal(
            (8, 4, HintButtonPlacement.Center),
            (settings.GluedTiles_UnlockLevel, settings.CoinEconomyUnlockLevel, settings.HintButtonPlacement)
        );
        // Neither file has these fields.
        Assert.Equal((3, false), (settings.DailyGoals_UnlockLevel, settings.IsScrewdriverEnabled));
    }

    [Theory]
    [InlineData(
        """{ "hintBehaviour": "Sometimes", "coinEconomy": 4 }""",
        4,
        "hintBehaviour: \"Sometimes\" is not one of "
    )]
    [InlineData("""{ "coinEconomy": 4, "hint""", 0, "")]
    [InlineData("null", 0, "")]
    [InlineData("", 0, "")]
    public void Invalid_value_in_a_settings_file_is_logged_and_replaced_by_the_default_value(
        string text,
        int coins,
        string reason
    )
    {
        using var files = new TestFiles();
        files.WriteSettings<GameplaySettings>(text);

        var settings = ConfigController.Instance.GetConfig<GameplaySettings>();
        // An unknown name costs only its own field, so coinEconomy stays 4 in the first case. Text
        // that breaks off is dropped as a whole: coinEconomy is 0 although it stands before the
        // break.
        Assert.Equal((HintBehaviour.Persistent, coins), (settings.HintBehaviour, settings.CoinEconomyUnlockLevel));
        Assert.StartsWith($"[SettingsFiles] GameplaySettings.json: {reason}", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void Credentials_are_read_from_an_environment_variable()
    {
        // The name is a fixed prefix followed by the class name of the record.
        const string Variable = "LEXORA_CredentialsConfigs";
        Environment.SetEnvironmentVariable(Variable, """{ "Skyloom": { "ApiKey": "secret" } }""");
        var credentials = ConfigController.GetEditorConfig<CredentialsConfigs>();
        // Environment variables belong to the whole process, so this one is removed before an
        // assertion can end the test.
        Environment.SetEnvironmentVariable(Variable, null);
        // The variable replaces only the key that it names, and the key for Amplitude stays.
        Assert.Equal(
            ("Android", "secret", "stand-in"),
            (credentials.ConfigID, credentials.Skyloom.ApiKey, credentials.Amplitude.ApiKey)
        );
    }

    /// <summary>
    /// Goes down only where both sides are objects. Lists and plain values end the walk, so field
    /// names within list items aren't checked.
    /// </summary>
    private static void AssertKnown(JsonElement written, JsonElement known, string path)
    {
        if (written.ValueKind != JsonValueKind.Object || known.ValueKind != JsonValueKind.Object)
        {
            return;
        }

        foreach (var value in written.EnumerateObject())
        {
            Assert.True(known.TryGetProperty(value.Name, out var match), $"{path}.{value.Name} is unknown to the game");
            AssertKnown(value.Value, match, $"{path}.{value.Name}");
        }
    }
}
