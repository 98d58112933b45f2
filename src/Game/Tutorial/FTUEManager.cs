namespace Lexora.FTUE;

/// <summary>Shows each tutorial once, when the player first encounters the feature that it explains.</summary>
public sealed partial class FTUEManager
    : SceneSingleton<FTUEManager>,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<LevelLoadedEvent>,
        IEventObserver<ExtraCategoryModeStartedEvent>,
        IEventObserver<LevelRestartEvent>,
        IEventObserver<LevelCompletedEvent>,
        IEventObserver<LanguageChangedEvent>,
        IEventObserver<ScreenTransitionEvent>
{
    /// <summary>Disables all tutorials that this manager starts.</summary>
    public bool skipFTUE;

    /// <summary>Completes when the welcome screen has been closed, or at once if there is none.</summary>
    private Task<bool> welcome = Task.FromResult(false);
    private int currentLevel;

    /// <summary>
    /// Whether the language has changed since the first tutorial step was shown. The first level then starts over, and
    /// the player may not have understood the instructions.
    /// </summary>
    private bool hasLanguageChanged;

    /// <summary>
    /// Incremented when a level is loaded, restarted or left. Tutorials of an earlier attempt are not shown anymore.
    /// </summary>
    private int attempt;
    private double startTimer;

    /// <summary>Starts measuring the duration of the next tutorial step for analytics.</summary>
    public void ResetTutorialStepTimer() => startTimer = Clock.Game;

    /// <summary>Reports a tutorial step to analytics.</summary>
    public void SendTutorialStepAnalyticsEvent(FTUEStep step)
    {
        if (LevelManager.Instance.GetCurrentLevel(GameManager.Instance.CurrentGameType) is not { } level)
        {
            Log.Error("[FTUEManager] Current level data is null when sending tutorial step");
            return;
        }

        AnalyticsHelpers.Send<TutorialStepAnalyticsEvent, TutorialStepEventData>(() =>
            new(
                $"{(int)step}",
                $"{step}",
                LevelManager.CurrentLevelIndex(GameType.MainGame),
                $"{level.levelId}",
                (float)(Clock.Game - startTimer)
            )
        );
    }

    /// <remarks>
    /// The order of the calls matters. If one of them opens a tutorial, the tutorials of the following calls wait until
    /// a level starts again.
    /// </remarks>
    public void OnNotify(LevelStartedEvent started)
    {
        if (started.gameType == GameType.MainGame && !skipFTUE)
        {
            currentLevel = started.level;
            RunLevelStartedChainAsync(currentLevel).Forget();
            TryShowEnergyFTUEPopUpAsync().Forget();
            RunMechanicFTUEChainAsync().Forget();
        }
    }

    public void OnNotify(LevelLoadedEvent loaded)
    {
        attempt++;
        if (loaded.gameType == GameType.MainGame && !skipFTUE)
        {
            currentLevel = loaded.level;
            RunLevelLoadedChainAsync(loaded).Forget();
        }
    }

    [Unused]
    public void OnNotify(ExtraCategoryModeStartedEvent started)
    {
        if (!started.canAutoComplete && !skipFTUE)
        {
            TryShowExtraCategoryPopupAsync().Forget();
        }
    }

    public void OnNotify(LevelRestartEvent restart) => attempt++;

    /// <summary>Skips the last tutorial of the first level if the player wins before it appears.</summary>
    public void OnNotify(LevelCompletedEvent completed)
    {
        if (
            !skipFTUE
            && completed.gameType == GameType.MainGame
            && currentLevel <= 1
            && SaveManager.IsMergeCompleted
            && !SaveManager.IsContinueLevelCompleted
        )
        {
            SaveManager.IsContinueLevelCompleted = true;
            SendTutorialStepAnalyticsEvent(FTUEStep.ContinueLevel);
        }
    }

    public void OnNotify(LanguageChangedEvent changed) => hasLanguageChanged = true;

    public void OnNotify(ScreenTransitionEvent transition) =>
        attempt += transition.screen == ScreenType.Gameplay ? 0 : 1;

    /// <summary>
    /// Shows the tutorials of the first level in order. After a restart it continues with the first incomplete one.
    /// </summary>
    private async Task RunLevelStartedChainAsync(int level)
    {
        var currentAttempt = attempt;
        await welcome;
        if (
            level <= 1
            && await TryShowCategoryCompletePopupAsync()
            && currentAttempt == attempt
            && await TryShowMergePopupAsync()
            && currentAttempt == attempt
        )
        {
            await TryShowContinueLevelPopupAsync();
        }
    }

    private async Task RunMechanicFTUEChainAsync()
    {
        if (!await TryShowGluedTilesPopupAsync())
        {
            await TryShowScrewdriverPopupAsync();
        }
    }

    private async Task RunLevelLoadedChainAsync(LevelLoadedEvent loaded)
    {
        // Show the welcome screen immediately, before the player can use the board.
        welcome = TryShowIntroPopupAsync(loaded.level);
        if (
            !await welcome
            && !await TryShowHintPopupAsync()
            && !await TryShowHardModePopupAsync()
            && !TryShowHardModeSplashPopup(loaded)
        )
        {
            await TryShowColorLevelPopupAsync();
        }
    }
}
