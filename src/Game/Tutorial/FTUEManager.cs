namespace Lexora.FTUE;

/// <summary>Teaches players what is new to them, each thing once.</summary>
public sealed partial class FTUEManager
    : SceneSingleton<FTUEManager>,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<LevelLoadedEvent>,
        IEventObserver<ExtraCategoryModeStartedEvent>,
        IEventObserver<LevelRestartEvent>,
        IEventObserver<LevelCompletedEvent>,
        IEventObserver<ScreenTransitionEvent>
{
    /// <summary>Whether the game does without its lessons.</summary>
    public bool skipFTUE;

    private Task<bool> welcome = Task.FromResult(false);
    private int currentLevel;

    /// <summary>Counts how often a level was begun or left. What an attempt has to teach ends with it.</summary>
    private int attempt;
    private double startTimer;

    /// <summary>The next step begins now, as far as its duration counts.</summary>
    public void ResetTutorialStepTimer() => startTimer = Clock.Game;

    /// <summary>A step is done.</summary>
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

    /// <remarks>The first lesson opens at once, and the others see that and wait for another level.</remarks>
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

    public void OnNotify(ExtraCategoryModeStartedEvent started)
    {
        if (!started.canAutoComplete && !skipFTUE)
        {
            TryShowExtraCategoryPopupAsync().Forget();
        }
    }

    public void OnNotify(LevelRestartEvent restart) => attempt++;

    /// <summary>Whoever has won the first level before its last hint came needs none.</summary>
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

    public void OnNotify(ScreenTransitionEvent transition) =>
        attempt += transition.screen == ScreenType.Gameplay ? 0 : 1;

    /// <summary>The lessons of the first level. What an attempt leaves out comes with the next one.</summary>
    private async Task RunLevelStartedChainAsync(int level)
    {
        var own = attempt;
        await welcome;
        if (
            level <= 1
            && await TryShowCategoryCompletePopupAsync()
            && own == attempt
            && await TryShowMergePopupAsync()
            && own == attempt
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
        // A new player is welcomed before the board can be touched, not when it lies still.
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
