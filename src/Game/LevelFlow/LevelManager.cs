namespace Lexora.Managers;

/// <summary>Loads levels, sets up the board, and answers queries about them.</summary>
public sealed partial class LevelManager
    : SceneSingleton<LevelManager>,
        IEventObserver<LevelCompletedEvent>,
        IEventObserver<CategoriesFoundDuringInitEvent>,
        IEventObserver<CategoryCompleteLoggedEvent>,
        IEventObserver<ScreenTransitionEvent>,
        IEventObserver<ScreenTransitionCompletedEvent>
{
    private readonly Dictionary<GameType, Level?> levels = [];

    /// <summary>
    /// Index of the starting layout for the next attempt, by game mode. Initially, the index that was saved with the
    /// board.
    /// </summary>
    private readonly Dictionary<GameType, int> sequenceIndices = [];

    /// <summary>The level on the board. In the lobby, the player's current level in the main game.</summary>
    public Level? CurrentLoadedLevel
    {
        get;
        private set
        {
            field = value;
            MainLevelIndexAtLoad = CurrentLevelIndex(GameType.MainGame);
        }
    }

    /// <summary>
    /// The player's level in the main game when <see cref="CurrentLoadedLevel"/> was loaded. After a win in the main
    /// game, this is still the number of the level on the board, while the player's current level is already higher.
    /// </summary>
    public int MainLevelIndexAtLoad { get; private set; }

    /// <summary>Whether the level started with categories that were already found.</summary>
    public bool CategoriesFoundDuringInit { get; private set; }

    public bool CategoriesCompleteEventLogged { get; private set; }

    /// <summary>Returns the number of the level that the player has reached.</summary>
    public static int CurrentLevelIndex(GameType gameType) => GameMode.Of(gameType).CurrentLevel;

    [Unused]
    public int AdvanceLevelIndex(GameType gameType)
    {
        SetLevelIndex(gameType, CurrentLevelIndex(gameType) + 1);
        return CurrentLevelIndex(gameType);
    }

    /// <summary>Sets the player's level in the main game. The other game modes ignore this.</summary>
    public void SetLevelIndex(GameType gameType, int levelIndex) => GameMode.Of(gameType).SetCurrentLevel(levelIndex);

    /// <summary>Selects the next starting layout for the next attempt.</summary>
    public void AdvanceSequence(GameType gameType) => sequenceIndices[gameType] = SequenceIndex(gameType) + 1;

    /// <summary>
    /// Selects the first starting layout for the next level, or the one that was saved with the next level's board.
    /// </summary>
    public void ResetSequence(GameType gameType) => sequenceIndices.Remove(gameType);

    /// <summary>Returns the index of the current starting layout.</summary>
    public int SequenceIndex(GameType gameType)
    {
        if (!sequenceIndices.TryGetValue(gameType, out var index))
        {
            sequenceIndices[gameType] = index = SaveManager.Instance.GetSequenceIndex(gameType);
        }

        return index;
    }

    /// <summary>Returns the level that was last loaded for a game mode, or null.</summary>
    public Level? GetCurrentLevel(GameType gameType) => levels.GetValueOrDefault(gameType);

    public void OnNotify(LevelCompletedEvent completed)
    {
        attempt.Cancel();
        SaveManager.WinStreak++;
        SaveManager.TotalLevelCompleted++;
        RaiseLevelOverEvent(LevelOverType.Over, null);
        ResetSequence(GameType);
        SaveManager.Instance.LevelCompleted(completed);
        GameMode.Current.CompleteLevel();
    }

    public void OnNotify(CategoriesFoundDuringInitEvent found) => CategoriesFoundDuringInit = found.foundAmount > 0;

    public void OnNotify(CategoryCompleteLoggedEvent logged) => CategoriesCompleteEventLogged = logged.isLogged;

    /// <summary>Cancels the start of a level if the player leaves it early.</summary>
    public void OnNotify(ScreenTransitionEvent transition)
    {
        if (transition.screen != ScreenType.Gameplay)
        {
            attempt.Cancel();
        }
    }

    public void OnNotify(ScreenTransitionCompletedEvent transition)
    {
        if (transition.screen == ScreenType.MainMenu)
        {
            ReassignCurrentLevel().Forget();
        }
    }

    protected override void OnStarted() => FetchCurrentLevels().Forget();

    protected override void OnDisabled() => attempt.Cancel();
}
