/*
 * Checks how downloaded variants are applied to the settings records of a ConfigController. Offer
 * sets RemoteVariants, the function that the controller asks for a variant by record name, and
 * runs TryApplyRemoteCoroutine to its end. The tests then look at the record, its LastUpdateTime
 * and the errors that were reported. One test fills the variants list and runs the coroutine
 * itself, because it needs several variants and the moment of the callback.
 */
namespace Lexora.Game.Tests.RemoteSettings;

public sealed class RemoteRecordTests : StageTest
{
    private readonly List<BatchFileEntity> variants = [];

    private static ConfigController Controller => ConfigController.Instance;

    [Fact]
    public void Each_version_of_remote_settings_is_applied_only_once()
    {
        var settings = Controller.GetConfig<GameplaySettings>();
        var changes = 0;
        settings.OnChanged += _ => changes++;

        Offer<GameplaySettings>(5, """{ "coinEconomy": 9, "unknown": 1 }""");
        Assert.Equal((9, 5L, 1), (settings.CoinEconomyUnlockLevel, settings.LastUpdateTime, changes));
        // A local change to 4 makes a second application visible: if version 5 were applied again,
        // the value would be 9.
        settings.coinEconomy = 4;
        Offer<GameplaySettings>(5, """{ "coinEconomy": 9 }""");
        // Version 6 is newer but empty. It is skipped entirely, so LastUpdateTime stays 5.
        Offer<GameplaySettings>(6, "");
        Assert.Equal((4, 5L, 1), (settings.CoinEconomyUnlockLevel, settings.LastUpdateTime, changes));

        // A record that isn't remote ignores even a newer version.
        settings._IsRemote = false;
        Offer<GameplaySettings>(8, """{ "coinEconomy": 9 }""");
        Assert.Equal(4, settings.CoinEconomyUnlockLevel);
    }

    [Fact]
    public void Invalid_field_in_remote_settings_does_not_affect_other_fields()
    {
        var settings = Controller.GetConfig<GameplaySettings>();

        // The valid fields stand before and after the wrong ones, which shows that reading
        // continues after an error. The fraction 5.5 is neither rounded nor cut to a whole number:
        // HintsPerRewardedAd is 1. The version still counts as applied, and there is one error for
        // the whole record.
        Offer<GameplaySettings>(
            7,
            """{ "coinEconomy": 9, "hintBehaviour": "Sometimes", "hintsPerRewardedAd": 5.5, "gluedTiles": "8", "bonusLevel": null, "screwdriver": 7 }"""
        );

        Assert.Equal(
            (9, 7, 1, 7L),
            (
                settings.CoinEconomyUnlockLevel,
                settings.Screwdriver_UnlockLevel,
                settings.HintsPerRewardedAd,
                settings.LastUpdateTime
            )
        );
        Assert.StartsWith("[GameplaySettings] ApplyJson failed: = GameplaySettings : ", Assert.Single(TakeErrors()));
    }

    [Theory]
    [InlineData("null")]
    [InlineData(" ")]
    [InlineData("[]")]
    public void Empty_remote_gift_table_removes_all_gifts(string text)
    {
        foreach (
            var type in new[]
            {
                typeof(GiftMilestoneCollection),
                typeof(GiftMilestoneRewardsCollection),
                typeof(GiftProgressBar.ProgressBarGiftRewardsCollection),
            }
        )
        {
            // The highest possible version is newer than whatever the record holds, so the offer
            // isn't skipped because of its age.
            Offer(type, long.MaxValue, text);
            Assert.Equal("", Controller.GetAllConfigs().Single(record => record.GetType() == type).GetSheetData());
        }
    }

    /// <summary>
    /// A level list with nothing but German is rejected in the same way as an empty one, and a text
    /// whose only translation is empty counts as no text.
    /// </summary>
    [Theory]
    [InlineData(typeof(LanguagesReferenceConfig), """{ "languages": [] }""", "without languages")]
    [InlineData(typeof(LevelCollectionConfig), "[]", "without levels")]
    [InlineData(
        typeof(LevelCollectionConfig),
        """[{ "language": "de", "baseUrl": "levels/de", "totalLevels": 100 }]""",
        "without levels"
    )]
    [InlineData(typeof(ColorConfig), """{ "categoryColorGroups": [] }""", "without colors")]
    [InlineData(typeof(ColorConfig), """{ "colorSettings": [] }""", "without colors")]
    [InlineData(typeof(LocalizationCollection), """[{ "key": "PLAY", "de": "" }]""", "without texts")]
    public void Remote_settings_that_would_make_the_game_unplayable_are_rejected(Type type, string text, string error)
    {
        var record = Controller.GetAllConfigs().Single(record => record.GetType() == type);
        // Version 1 must be newer than the record's version. Otherwise it would be skipped because
        // of its age, and the content check wouldn't be tested.
        record.LastUpdateTime = 0;
        var before = record.GetJson();

        Offer(type, 1, text);

        // Set back once more, so that the comparison covers the content and doesn't depend on
        // whether the rejected offer changed the time.
        record.LastUpdateTime = 0;
        Assert.Equal(before, record.GetJson());
        Assert.Contains(error, Assert.Single(TakeErrors()));
    }

    [Fact]
    public void Applying_remote_settings_raises_an_event_for_every_settings_record()
    {
        var received = new List<AbstractConfig>();
        var done = 0L;
        Controller.OnRemoteConfigApplied += received.Add;
        variants.Add(Variant("GameplaySettings", 1, """{ "coinEconomy": 9 }"""));
        variants.Add(Variant("GeneralSettings", 1, "{}"));
        variants.Add(Variant("SupportConfig", 1, "{}"));
        // Only three records have a variant; the function returns null for the others.
        Controller.RemoteVariants = id => variants.Find(variant => variant.config == id);
        Finish(Controller.LoadAll());

        var start = Frame.Count;
        Finish(Controller.TryApplyRemoteCoroutine(() => done = Frame.Count));

        // The event is also raised for records without a variant, in the order of GetAllConfigs.
        Assert.Equal(Controller.GetAllConfigs(), received);
        // The callback comes two frames after the start, so applying the settings is spread over
        // frames and isn't finished at once.
        Assert.Equal(2, done - start);
    }

    /// <summary>
    /// The comparison includes the order of GetAllConfigs. A new record that must not be changed
    /// remotely has to be added here at its place.
    /// </summary>
    [Fact]
    public void All_settings_except_credentials_and_local_simulations_can_be_changed_remotely() =>
        Assert.Equal(
            [
                "AdHostSettings",
                "BonusLevelSettings",
                "ContentHostSettings",
                "CredentialsConfigs",
                "LocalBackendSettings",
                "LocalStoreSettings",
                "MediationSettings",
            ],
            Controller.GetAllConfigs().Where(record => !record.IsRemote).Select(record => record.GetType().Name)
        );

    [Fact]
    public void GetCredentialsConfig_returns_null_for_settings_that_are_not_credentials()
    {
        Assert.Equal("stand-in", Controller.GetCredentialsConfig<CredentialsConfigs>()?.Skyloom.ApiKey);
        Assert.Null(Controller.GetCredentialsConfig<GameplaySettings>());
    }

    private static BatchFileEntity Variant(string config, long version, string text) =>
        new()
        {
            config = config,
            v = version,
            variantContent = text,
        };

    private void Offer<T>(long version, string text) => Offer(typeof(T), version, text);

    private void Offer(Type type, long version, string text)
    {
        // Only the record named like the type gets a variant, so errors and changes after the call
        // come from this offer.
        Controller.RemoteVariants = id => id == type.Name ? Variant(id, version, text) : null;
        Finish(Controller.TryApplyRemoteCoroutine(null));
    }
}
