/*
 * Checks when the boards of season events have locked words, compared with the main game. Each
 * test opens level 20, sets the flag for the introduction and the game type, and then runs
 * InitializeLevelSystems again on the loaded level. Both must be set before that call, because it
 * decides on the planks that ScrewdriverManager reports afterwards.
 */
namespace Lexora.Game.Tests.Season;

public sealed class SeasonObstacleTests : IDisposable
{
    private readonly TestFiles files = new();

    /// <summary>
    /// Main game boards have planks even before the introduction is completed, event boards only
    /// after it.
    /// </summary>
    [Theory]
    [InlineData(GameType.MainGame, false, true)]
    [InlineData(GameType.SeasonEvent, false, false)]
    [InlineData(GameType.SeasonEvent, true, true)]
    public void Season_event_levels_have_locked_words_only_after_the_main_game_has_introduced_them(
        GameType gameType,
        bool isIntroduced,
        bool hasPlanks
    )
    {
        using var game = new TestGame();
        game.Open(20);
        SaveManager.IsScrewdriverFTUECompleted = isIntroduced;
        GameManager.Instance.CurrentGameType = gameType;
        LevelManager.Instance.InitializeLevelSystems(LevelManager.Instance.CurrentLoadedLevel, 20, 0);
        Assert.Equal(hasPlanks, ScrewdriverManager.Instance.GetCurrentLevelData().boardedWords.Count > 0);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Resumed_event_board_that_started_without_locked_words_keeps_all_words_unlocked()
    {
        using var game = new TestGame();
        game.Open(20);
        SaveManager.IsScrewdriverFTUECompleted = false;
        GameManager.Instance.CurrentGameType = GameType.SeasonEvent;
        LevelManager.Instance.InitializeLevelSystems(LevelManager.Instance.CurrentLoadedLevel, 20, 0);
        // Nothing was saved for the event yet, so this call creates a new board, without planks.
        Assert.False(GameManager.Instance.IsLoadingSave);

        SaveManager.IsScrewdriverFTUECompleted = true;
        // Now the saved board is resumed. Completing the introduction in between must not lock its
        // words.
        LevelManager.Instance.InitializeLevelSystems(LevelManager.Instance.CurrentLoadedLevel, 20, 0);
        Assert.True(GameManager.Instance.IsLoadingSave);
        Assert.Empty(ScrewdriverManager.Instance.GetCurrentLevelData().boardedWords);
        // The report follows each game type's own board, so the same level counts with planks only
        // for the main game.
        Assert.Equal(
            (true, false),
            (IsReportedWithPlanks(GameType.MainGame), IsReportedWithPlanks(GameType.SeasonEvent))
        );
        Assert.Empty(game.Errors);

        static bool IsReportedWithPlanks(GameType gameType) =>
            LevelManager
                .Instance.CreateEventDataFromSave(
                    LevelManager.Instance.CurrentLoadedLevel!,
                    gameType,
                    LevelOverType.LanguageChanged,
                    "en"
                )
                .isScrewdriverLevel;
    }

    public void Dispose() => files.Dispose();
}
