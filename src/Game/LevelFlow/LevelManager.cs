namespace Lexora.Managers;

/// <summary>Loads levels, sets the board up for them and answers what the others ask about them.</summary>
public sealed partial class LevelManager
    : SceneSingleton<LevelManager>,
        IEventObserver<LevelCompletedEvent>,
        IEventObserver<CategoriesFoundDuringInitEvent>,
        IEventObserver<CategoryCompleteLoggedEvent>,
        IEventObserver<ScreenTransitionEvent>,
        IEventObserver<ScreenTransitionCompletedEvent>
{
    private readonly Dictionary<GameType, Level?> levels = [];

    /// <summary>The arrangement that the next start takes. A kind of play that was not asked for yet goes on with its saved board's.</summary>
    private readonly Dictionary<GameType, int> sequenceIndices = [];

    /// <summary>The level on the board.</summary>
    public Level? CurrentLoadedLevel
    {
        get;
        private set => (field, MainLevelIndexAtLoad) = (value, CurrentLevelIndex(GameType.MainGame));
    }

    /// <summary>
    /// The number of that level in the main game, or how far the player had come there when another kind of level was loaded.
    /// Once it is won, the next one counts already.
    /// </summary>
    public int MainLevelIndexAtLoad { get; private set; }

    /// <summary>Whether a level began with categories already found.</summary>
    public bool CategoriesFoundDuringInit { get; private set; }

    public bool CategoriesCompleteEventLogged { get; private set; }

    /// <summary>The number of the level that the player has come to.</summary>
    public static int CurrentLevelIndex(GameType gameType) => GameMode.Of(gameType).CurrentLevel;

    public int AdvanceLevelIndex(GameType gameType)
    {
        SetLevelIndex(gameType, CurrentLevelIndex(gameType) + 1);
        return CurrentLevelIndex(gameType);
    }

    /// <summary>Moves the main game; the other kinds of play count their levels themselves.</summary>
    public void SetLevelIndex(GameType gameType, int levelIndex) => GameMode.Of(gameType).SetCurrentLevel(levelIndex);

    /// <summary>The next start of the level takes its next arrangement.</summary>
    public void AdvanceSequence(GameType gameType) => sequenceIndices[gameType] = SequenceIndex(gameType) + 1;

    public void ResetSequence(GameType gameType) => sequenceIndices[gameType] = 0;

    /// <summary>Which of its arrangements the level in play was started with.</summary>
    public int SequenceIndex(GameType gameType)
    {
        if (!sequenceIndices.TryGetValue(gameType, out var index))
        {
            sequenceIndices[gameType] = index = SaveManager.Instance.GetSequenceIndex(gameType);
        }

        return index;
    }

    /// <summary>The last level that was loaded for a kind of play.</summary>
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

    /// <summary>Whoever leaves the level must not be met by its start.</summary>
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
