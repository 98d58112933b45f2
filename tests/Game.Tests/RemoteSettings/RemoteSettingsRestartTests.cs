/*
 * Restarts the game against a content server whose answers change, and checks that settings come
 * from the server, then from the cache, then from the shipped files. Offer writes the segments
 * file that the server delivers, SetHost overrides the server's own settings, and Play runs one
 * start and returns the hints setting. TestFiles keeps the data folder for the whole test, which
 * is how one start leaves a cache for the next. The tests for levels and languages use a TestGame
 * directly, because they need the running game.
 */
namespace Lexora.Game.Tests.RemoteSettings;

/// <summary>Restarts the whole game with changing responses of the content server.</summary>
public sealed class RemoteSettingsRestartTests : IDisposable
{
    private readonly TestFiles files = new();
    /// <summary>
    /// Path of the replaced segments.json. Offer and the language test overwrite it between starts.
    /// </summary>
    private readonly string segments;

    public RemoteSettingsRestartTests() => segments = files.ReplaceContent("backend", "segments.json");

    private static int Hints => ConfigController.Instance.GetConfig<GameplaySettings>().hintsPerRewardedAd;

    private static int ShippedHints => ConfigController.GetEditorConfig<GameplaySettings>().hintsPerRewardedAd;

    [Fact]
    [ExpectedErrors("[SkyloomRemoteConfigs]", "ConfigsLoadException")]
    public void Changed_remote_setting_applies_after_a_restart_and_stays_active_offline()
    {
        Offer(version: 1, hints: 70);
        Assert.Equal(70, Play());
        Offer(version: 2, hints: 80);
        Assert.Equal(80, Play());

        // The server is switched off before anyone has loaded version 3, so the expected value is
        // the cached 80, not 90.
        Offer(version: 3, hints: 90);
        SetHost("""{ "isOff": true }""");
        Assert.Equal(80, Play());

        // Cutting the cached file short while the server is off rules out both other sources.
        File.WriteAllText(Path.Combine(Files.DataFolder, "configs", "GameplaySettings_rich.dat"), "{ spoi");
        Assert.Equal(ShippedHints, Play());

        // Version 3 is still in the segments file, so it needs no new offer to arrive now.
        SetHost("{}");
        Assert.Equal(90, Play());
    }

    /// <summary>
    /// Covers a value that is wrong but still readable, 71 for 70, and a misspelled name in
    /// meta.dat. The first can't be found by parsing alone.
    /// </summary>
    [Theory]
    [InlineData("GameplaySettings_rich.dat", "70", "71")]
    [InlineData("meta.dat", "hash", "hask")]
    public void Corrupted_settings_cache_is_repaired_at_the_next_start(string file, string whole, string damaged)
    {
        Offer(version: 1, hints: 70);
        Assert.Equal(70, Play());
        var path = Path.Combine(Files.DataFolder, "configs", file);
        // The file is kept as the first start wrote it, because the repaired file must match it
        // character for character.
        var kept = File.ReadAllText(path);
        File.WriteAllText(path, kept.Replace(whole, damaged, StringComparison.Ordinal));
        Assert.Equal(70, Play());
        Assert.Equal(kept, File.ReadAllText(path));
    }

    [Theory]
    [InlineData("""{ "isOff": true }""")]
    [InlineData("""{ "delay": 100 }""")]
    [InlineData("""{ "isSpoiled": true }""")]
    [ExpectedErrors(
        "[SkyloomRemoteConfigs]",
        "ConfigsLoadException",
        "ConfigsDeserializeException",
        "The content host doesn't respond"
    )]
    public void Game_starts_with_shipped_settings_if_the_content_server_fails(string failure)
    {
        Offer(version: 1, hints: 70);
        // The failure is set before the first start, so nothing has been cached and the offered 70
        // must not appear.
        SetHost(failure);
        Assert.Equal(ShippedHints, Play());
    }

    [Fact]
    public void Levels_from_the_server_continue_after_the_last_shipped_level()
    {
        Offer(version: 1, hints: 70);
        using var game = new TestGame();
        Assert.Equal(350, LevelsRepositoryService.Instance.TotalLevels);
        // Opening level 301 shows that levels past the 300th can be played and are not merely
        // counted.
        game.Open(301);
    }

    [Fact]
    [ExpectedErrors("segments.json can't be read")]
    public void English_texts_and_levels_are_used_if_the_device_language_has_no_levels()
    {
        // The language is saved before the game starts. The first game confirms that German works
        // while it has levels, so the later change to English must come from the new level list.
        Locally.SaveDeviceLanguageCode("de");
        using (new TestGame())
        {
            Assert.Equal(("de", "de"), (Locally.SelectedLanguage, LevelsRepositoryService.WordsLanguage));
        }

        File.WriteAllText(
            segments,
            """
            {
              "flags": { "segment": ["default"], "creative-segment": ["default"] },
              "segments": { "default": { "LevelCollectionConfig": "english" } },
              "settings": { "LevelCollectionConfig": { "english": { "v": 9000000000000, "content": [{ "language": "en", "baseUrl": "levels/en", "totalLevels": 300 }] } } }
            }
            """
        );
        using (var game = new TestGame())
        {
            Assert.Equal(("en", "en"), (Locally.SelectedLanguage, LevelsRepositoryService.WordsLanguage));
            game.Open(PopUpType.Settings);
            // "Settings" is the English title, which shows that the visible texts have changed and
            // not only the language code.
            Assert.Contains("Settings", game.Texts);
        }
    }

    [Fact]
    public void Lobby_opens_without_waiting_for_a_slow_content_server()
    {
        Offer(version: 1, hints: 70);
        using var game = new TestGame();
        game.Open(300);
        // The server becomes slow only once the game is running. The lobby must still show 301 as
        // the next level and know all 350 levels.
        game.Screen.Stage.FindAll<ContentHost>().Single().Host.Delay = TimeSpan.FromHours(1);
        game.GoTo(ScreenType.MainMenu);
        Assert.Equal(350, LevelsRepositoryService.Instance.TotalLevels);
        Assert.Contains("301", game.Texts);
    }

    public void Dispose() => files.Dispose();

    private void SetHost(string settings) => files.OverrideSettings(typeof(ContentHostSettings), settings);

    private void Offer(int version, int hints) =>
        File.WriteAllText(
            segments,
            $$"""
            {
              "flags": { "segment": ["default"], "creative-segment": ["default"] },
              "segments": { "default": { "GameplaySettings": "rich" } },
              "settings": { "GameplaySettings": { "rich": { "v": {{version}}, "content": { "hintsPerRewardedAd": {{hints}} } } } }
            }
            """
        );

    /// <summary>Starts the game and returns the remote setting <see cref="Hints"/>.</summary>
    private int Play()
    {
        // Must come before the new game, which would otherwise start without the reloaded values.
        files.ReloadValues();
        using var game = new TestGame();
        // The result is read before the using declaration closes the game.
        return Hints;
    }
}
