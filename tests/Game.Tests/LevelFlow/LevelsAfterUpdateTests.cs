/*
 * Plays several runs of the game over the same test files and checks which level and board each
 * run shows. A run begins with `Start` and ends when its `TestGame` is disposed; settings
 * overridden between two runs take effect in the next one. The first run leaves a save behind, the
 * second finds a changed level collection and a failing content host, and the later steps let the
 * host respond again. What passes from run to run is the save and the overrides held by `files`.
 */
namespace Lexora.Game.Tests.LevelFlow;

/// <summary>
/// Plays levels that aren't shipped with the game, before and after an update of the game that changes the version of
/// the levels. The levels must then be downloaded again.
/// </summary>
public sealed class LevelsAfterUpdateTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each test case, so the overrides of one case don't reach
    /// the next.
    /// </summary>
    private readonly TestFiles files = new();

    private static int PackLevel => LevelManager.Instance.CurrentLoadedLevel!.levelNumber;

    private static IEnumerable<int> Board => SaveManager.Instance.GetBoardState(GameType.MainGame).playerSequence!;

    [Theory]
    [InlineData("en", 338, """{ "isOff": true }""", false)]
    [InlineData("en", 338, """{ "isOff": true }""", true)]
    [InlineData("en", 338, """{ "delay": 15 }""", false)]
    [InlineData("es", 238, """{ "isOff": true }""", false)]
    [InlineData("es", 238, """{ "isOff": true }""", true)]
    [ExpectedErrors(
        "[SkyloomRemoteConfigs]",
        "ConfigsLoadException",
        "ArgumentOutOfRangeException",
        "InvalidDataException"
    )]
    public void Level_and_board_are_kept_if_the_content_host_fails_after_an_update(
        string language,
        int level,
        string failure,
        bool isSubstituteWon
    )
    {
        // The language is saved before the first start, because the level numbers of the cases
        // belong to a language: 338 for "en", 238 for "es".
        Locally.SaveDeviceLanguageCode(language);
        int[] board;
        using (var game = Start())
        {
            game.Open(level);
            Assert.Equal(level, PackLevel);
            var move = SimulatedPlayer.GoodMove!.Value;
            game.Drag(move.Word.SequenceIndex, move.Target.SequenceIndex);
            game.Rest();
            // The spread copies the sequence, so the later comparison isn't made with a board that
            // has changed since.
            board = [.. Board];
        }

        files.OverrideSettings(typeof(LevelCollectionConfig), """{ "_LastUpdateTime": 9000000000 }""");
        files.OverrideSettings(typeof(ContentHostSettings), failure);
        using (var game = Start())
        {
            // With the host failing, another level takes the place of the one that was begun.
            Assert.NotEqual(level, PackLevel);
            // Winning the substitute must not count as winning the level it stands in for: the
            // third run expects the same level in both cases.
            if (isSubstituteWon)
            {
                game.Solve();
                game.GoToLobby();
            }
        }

        // An empty override ends the failure, while the changed level collection stays in force.
        files.OverrideSettings(typeof(ContentHostSettings), "{}");
        using (Start())
        {
            Assert.Equal(level, PackLevel);
            Assert.Equal(board, Board);

            var levels = LevelsRepositoryService.Instance;
            // The level after this one must still map to the next number, for example 339 after
            // 338, so the substitute hasn't shifted the mapping.
            Assert.Equal(level + 1, levels.GetMappedNormalIndexForDifficulty(TestGame.Level + 1, levels.TotalLevels));
        }
    }

    [Fact]
    [ExpectedErrors("[SkyloomRemoteConfigs]", "ConfigsLoadException", "InvalidDataException")]
    public void No_new_level_is_skipped_if_its_substitute_is_started_offline_and_won_online()
    {
        using (Start())
        {
            SaveManager.CurrentLevel = 340;
            PlayerSave.Instance.LoopBaseTotalNormalLevels = 337;
            PlayerSave.Instance.LoopNewContentShift = -1;
            // Without a saved board the next run has to begin a level instead of resuming one.
            PlayerSave.Instance.BoardState = null;
        }

        files.OverrideSettings(typeof(LevelCollectionConfig), """{ "_LastUpdateTime": 9000000000 }""");
        files.OverrideSettings(typeof(ContentHostSettings), """{ "isOff": true }""");
        using (Start())
        {
            Assert.Equal(50, PackLevel);
        }

        files.OverrideSettings(typeof(ContentHostSettings), "{}");
        using var game = Start();
        // The substitute was already started offline, so it stays although the host responds.
        Assert.Equal(50, PackLevel);
        game.Win();
        // A higher number than 339 would mean that a new level was skipped.
        Assert.Equal(339, PackLevel);
    }

    [Fact]
    [ExpectedErrors("[SkyloomRemoteConfigs]", "ConfigsLoadException", "InvalidDataException")]
    public void Board_of_a_restarted_level_is_restored_once_the_content_host_responds_again()
    {
        int[] board;
        using (var game = Start())
        {
            game.Open(338);
            GameManager.Instance.RestartLevel(LevelOverType.Restart, null);
            game.Rest();
            var move = SimulatedPlayer.GoodMove!.Value;
            game.Drag(move.Word.SequenceIndex, move.Target.SequenceIndex);
            game.Rest();
            board = [.. Board];
        }

        files.OverrideSettings(typeof(LevelCollectionConfig), """{ "_LastUpdateTime": 9000000000 }""");
        files.OverrideSettings(typeof(ContentHostSettings), """{ "isOff": true }""");
        using (var game = Start())
        {
            Assert.NotEqual(338, PackLevel);
            // The host recovers while the game is running, so the level must come back after the
            // win without another start.
            game.Screen.Stage.FindAll<ContentHost>().Single().Host.IsReachable = static () => true;
            game.Win();
            Assert.Equal(338, PackLevel);
            Assert.Equal(board, Board);
        }
    }

    public void Dispose() => files.Dispose();

    /// <summary>Starts the game and continues to the board of the current level.</summary>
    private TestGame Start()
    {
        // The values are reloaded before the game is created, so that its start already sees the
        // latest overrides.
        files.ReloadValues();
        return new();
    }
}
