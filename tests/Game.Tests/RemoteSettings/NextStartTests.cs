/*
 * Plays through several starts of the whole game and checks which settings and levels it has after
 * each. Offer rewrites the segments file that the content host serves, SetHost changes how the
 * host behaves, and Play starts a game, reads the number of hints and closes the game again. The
 * data folder in OwnFiles lasts from one Play to the next within a test, so a later start can find
 * what an earlier one has kept. An offer or host setting must therefore come before the Play that
 * should notice it.
 */
namespace Lexora.Game.Tests.RemoteSettings;

/// <summary>The whole game, started again and again while the content host changes.</summary>
public sealed class NextStartTests : IDisposable
{
    private readonly OwnFiles files = new();
    private readonly string segments;

    public NextStartTests() => segments = files.ReplaceContent("backend", "segments.json");

    private static int Hints => ConfigController.Instance.GetConfig<GameplaySettings>().hintsPerRewardedAd;

    /// <summary>
    /// Read from the shipped settings, so that the tests don't depend on the number itself.
    /// </summary>
    private static int ShippedHints => ConfigController.GetEditorConfig<GameplaySettings>().hintsPerRewardedAd;

    [Fact]
    public void A_changed_number_is_in_the_game_at_the_next_start_and_without_the_host_the_last_one_holds()
    {
        Offer(version: 1, hints: 70);
        Assert.Equal(70, Play());
        Offer(version: 2, hints: 80);
        Assert.Equal(80, Play());

        // Version 3 is offered while the host is off, so the game can't see it and uses the kept
        // 80.
        Offer(version: 3, hints: 90);
        SetHost("""{ "isOff": true }""");
        Assert.Equal(80, Play());

        // Now the kept copy is unreadable too and the host is still off, which leaves only the
        // shipped number.
        File.WriteAllText(Path.Combine(Files.DataFolder, "configs", "GameplaySettings_rich.dat"), "{ spoi");
        Assert.Equal(ShippedHints, Play());

        // With the host back, version 3 from above is loaded, although the kept copy was broken.
        SetHost("{}");
        Assert.Equal(90, Play());
    }

    /// <summary>
    /// The first row leaves a readable file with a wrong number, 71 instead of 70; the second
    /// spoils a name in the file that describes the kept data. Neither may reach the game.
    /// </summary>
    [Theory]
    [InlineData("GameplaySettings_rich.dat", "70", "71")]
    [InlineData("meta.dat", "hash", "hask")]
    public void One_wrong_sign_in_what_was_kept_is_mended_at_the_next_start(string file, string whole, string damaged)
    {
        Offer(version: 1, hints: 70);
        Assert.Equal(70, Play());
        var path = Path.Combine(Files.DataFolder, "configs", file);
        var kept = File.ReadAllText(path);
        File.WriteAllText(path, kept.Replace(whole, damaged, StringComparison.Ordinal));
        Assert.Equal(70, Play());
        // The right number alone could come straight from the host. Comparing the file shows that
        // the kept copy was rewritten as well.
        Assert.Equal(kept, File.ReadAllText(path));
    }

    [Theory]
    [InlineData("""{ "isOff": true }""")]
    [InlineData("""{ "delay": 100 }""")]
    [InlineData("""{ "isSpoiled": true }""")]
    public void Whatever_the_host_does_the_game_begins(string failure)
    {
        Offer(version: 1, hints: 70);
        SetHost(failure);
        // The game hasn't been played before the host fails, so there is no kept 70 to fall back
        // on.
        Assert.Equal(ShippedHints, Play());
    }

    [Fact]
    public void After_the_last_shipped_level_come_those_of_the_host()
    {
        Offer(version: 1, hints: 70);
        using var game = new PlayedGame();
        Assert.Equal(
            (300, 350),
            (
                ConfigController.GetEditorConfig<LevelCollectionConfig>().GetTotalLevelsForLanguage("en"),
                LevelsRepositoryService.Instance.TotalLevels
            )
        );
        // Level 301 is the first one beyond the 300 shipped levels, so opening it needs content
        // from the host.
        game.Open(301);
    }

    [Fact]
    public void A_language_that_loses_its_levels_is_spoken_nowhere()
    {
        Locally.SaveDeviceLanguageCode("de");
        using (new PlayedGame())
        {
            Assert.Equal(("de", "de"), (Locally.SelectedLanguage, LevelsRepositoryService.WordsLanguage));
        }

        // The new list has only English levels. The saved choice "de" then has no levels, and the
        // texts must change to English together with the words, not just one of them.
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
        using (var game = new PlayedGame())
        {
            Assert.Equal(("en", "en"), (Locally.SelectedLanguage, LevelsRepositoryService.WordsLanguage));
            game.Open(PopUpType.Settings);
            Assert.Contains("Settings", game.Texts);
        }
    }

    [Fact]
    public void The_lobby_does_not_wait_for_levels_that_a_slow_host_has_yet_to_tell()
    {
        Offer(version: 1, hints: 70);
        using var game = new PlayedGame();
        game.Open(300);
        // The delay is set only after level 300 is open, so it affects neither the start nor that
        // level, only what the lobby asks for.
        game.Screen.Stage.FindAll<ContentHost>().Single().Host.Delay = TimeSpan.FromHours(1);
        game.GoTo(ScreenType.MainMenu);
        Assert.Equal(350, LevelsRepositoryService.Instance.TotalLevels);
        Assert.Contains("301", game.Texts);
    }

    public void Dispose() => files.Dispose();

    private void SetHost(string settings) => files.LayOver(typeof(ContentHostSettings), settings);

    /// <summary>
    /// Replaces the whole file, so only the latest offer counts. In the text, doubled braces insert
    /// a value and single ones belong to the JSON.
    /// </summary>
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

    /// <summary>Starts the game and goes to its board; the number that it has there.</summary>
    private int Play()
    {
        files.OpenValues();
        using var game = new PlayedGame();
        // The number is read before the game is disposed, while its ConfigController is still the
        // current instance.
        return Hints;
    }
}
