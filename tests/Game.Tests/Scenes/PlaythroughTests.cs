/*
 * Plays levels through TestGame: in order, in every language folder, with hints alone, and with
 * missing or unwritable files. Each test prepares its folders, language or settings first and only
 * then builds the game, because startup has to see them. The two tests that provoke failures name
 * the log messages they expect and check that level 1 can still be won.
 */
namespace Lexora.Game.Tests.Scenes;

public sealed class PlaythroughTests : IDisposable
{
    private readonly TestFiles files = new();

    [Fact]
    public void First_30_levels_can_be_played_in_order()
    {
        using var game = new TestGame();
        for (var level = 1; level <= 30; level++)
        {
            // Each win must raise the level by exactly one, so a skipped or repeated level fails
            // here and not at the end.
            Assert.Equal(level, TestGame.Level);
            game.Win();
        }

        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Levels_can_be_won_in_every_language()
    {
        // The folder names are the language codes, so a new folder under levels is tested without
        // a change here.
        var languages = Directory
            .GetDirectories(Path.Combine(Files.ContentFolder, "levels"))
            .Select(Path.GetFileName)
            .ToList();
        Assert.All(languages, language =>
        {
            Locally.SaveDeviceLanguageCode(language!);
            using var game = new TestGame();
            game.Win();
            game.Open(32);
            game.Win();
            // A folder alone is not enough: if the configuration counts 0 levels for its language,
            // the words must come from "en".
            var hasLevels =
                ConfigController.Instance.GetConfig<LevelCollectionConfig>().GetTotalLevelsForLanguage(language!) > 0;
            Assert.Equal(hasLevels ? language : "en", LevelsRepositoryService.WordsLanguage);
            Assert.Empty(game.Errors);
        });
    }

    [Fact]
    public void Last_30_levels_can_be_won()
    {
        using var game = new TestGame();
        for (var level = 271; level <= 300; level++)
        {
            game.Open(level);
            game.Win();
        }

        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(8)]
    [InlineData(13)]
    [InlineData(32)]
    public void Hints_can_complete_a_color_level_regardless_of_earlier_painting(int level)
    {
        using var game = new TestGame();
        game.Open(level);
        // Seeded with the level, so each case repeats the same taps.
        var random = new Random(level);
        for (var tap = 0; tap < 50; tap++)
        {
            // Refilled before every tap, so that 50 taps can't use up the energy.
            EnergyManager.Instance.CurrentEnergy = 50;
            Component[] targets = [.. MarkersManager.Instance.markers, .. WordManager.Instance.visibleWords];
            game.Screen.Tap(TestGame.PositionOf(targets[random.Next(targets.Length)]));
            game.Screen.Wait(random.NextDouble());
        }

        // Stops as soon as the level number changes, so no hint is spent on the next level. If 60
        // hints are not enough, the level check below fails.
        for (var hint = 0; hint < 60 && TestGame.Level == level; hint++)
        {
            WordManager.Instance.ShowHint();
            game.Screen.Wait(3);
        }

        Assert.Equal(level + 1, TestGame.Level);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)] // The animation that highlights the new button has to end.
    public void Idle_board_needs_no_new_frames_after_a_few_seconds(int level)
    {
        using var game = new TestGame();
        game.Open(level);
        game.Screen.Wait(5);
        Assert.True(game.IsAtRest());
    }

    [Fact]
    [ExpectedErrors(
        "Resource not found",
        "AnalyticsEvent not found",
        "segments.json can't be read",
        "No Task found",
        "[AudioManager] Failed to load"
    )]
    public void Game_can_be_played_without_its_settings_files()
    {
        // Only this file and the English levels are copied; everything else is absent from the new
        // content folder. The shipped path is kept before ContentFolder is redirected, because the
        // copies still come from there.
        var levels = Path.Combine("settings", "LevelCollectionConfig.json");
        var shipped = Files.ContentFolder;
        Files.ContentFolder = Path.Combine(files.Folder, "content");
        foreach (var file in new[] { levels, Path.Combine("levels", "en", "levels.bin") })
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(Files.ContentFolder, file))!);
            File.Copy(Path.Combine(shipped, file), Path.Combine(Files.ContentFolder, file));
        }

        using var game = new TestGame();
        game.Win();
        Assert.Equal(2, TestGame.Level);
    }

    [Fact]
    [ExpectedErrors(
        "Could not find a part of the path",
        "can't be written",
        "Failed with the codes",
        "Cloud save failed"
    )]
    public void Game_can_be_played_if_files_cannot_be_written()
    {
        // An ordinary file takes the place of a parent folder, so the path file/data can't be
        // created and every write below it fails.
        var file = Path.Combine(files.Folder, "file");
        File.WriteAllText(file, "");
        Files.DataFolder = Path.Combine(file, "data");
        files.ReloadValues();

        using var game = new TestGame();
        game.Win();
        Assert.Equal(2, TestGame.Level);
    }

    public void Dispose() => files.Dispose();
}
