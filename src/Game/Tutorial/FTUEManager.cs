namespace Lexora.FTUE;

/// <summary>Teaches players what is new to them, each thing once.</summary>
public sealed class FTUEManager : SceneSingleton<FTUEManager>, IEventObserver<LevelStartedEvent>, IEventObserver<LevelLoadedEvent>
{
    /// <summary>Whether the game does without its lessons.</summary>
    public bool skipFTUE;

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
            new($"{(int)step}", $"{step}", LevelManager.CurrentLevelIndex(GameType.MainGame), $"{level.levelId}", (float)(Clock.Game - startTimer)));
    }

    public void OnNotify(LevelLoadedEvent loaded)
    {
        if (loaded.gameType == GameType.MainGame && !skipFTUE)
        {
            TryShowColorLevelPopupAsync().Forget();
        }
    }

    public void OnNotify(LevelStartedEvent started)
    {
        if (started.gameType == GameType.MainGame && !skipFTUE)
        {
            RunMechanicFTUEChainAsync().Forget();
        }
    }

    protected override void OnEnabled() => EventManager.Instance.SubscribeAll(this);

    protected override void OnDisabled() => EventManager.Instance.UnsubscribeAll(this);

    private async Task RunMechanicFTUEChainAsync()
    {
        if (!await TryShowGluedTilesPopupAsync())
        {
            await TryShowScrewdriverPopupAsync();
        }
    }

    private async Task TryShowColorLevelPopupAsync()
    {
        if (!SaveManager.IsColorLevelCompleted && LevelManager.IsCurrentColorLevel())
        {
            ResetTutorialStepTimer();
            await Teach<FTUEColorLevelPopup>(FTUEStep.ColorLevel, static () => SaveManager.IsColorLevelCompleted = true);
        }
    }

    private async Task<bool> TryShowGluedTilesPopupAsync() =>
        !PopUpsManager.PopUpOpen && !GluedTilesManager.Instance.FTUECompleted
        && LevelManager.Instance.IsGluedTilesLevel(LevelManager.Instance.CurrentLoadedLevel)
        && await Teach<FTUEGluedTiles>(FTUEStep.GluedTiles, static () => SaveManager.IsGluedTilesFTUECompleted = true);

    private async Task<bool> TryShowScrewdriverPopupAsync() =>
        !PopUpsManager.PopUpOpen && !ScrewdriverManager.Instance.FTUECompleted
        && LevelManager.Instance.IsScrewdriverLevel(LevelManager.Instance.CurrentLoadedLevel)
        && await Teach<FTUEScrewdriver>(FTUEStep.Screwdriver, static () => SaveManager.IsScrewdriverFTUECompleted = true);

    /// <summary>Shows a lesson and notes it once the player has learnt it; false when it can't be shown now.</summary>
    private async Task<bool> Teach<T>(FTUEStep step, Action note) where T : PopUp
    {
        if (PopUpsManager.ShowPopUp<T>() is not { } lesson)
        {
            return false;
        }

        await lesson.Finished;
        if (lesson is not FTUEColorLevelPopup { IsLearnt: false })
        {
            note();
            SendTutorialStepAnalyticsEvent(step);
        }

        return true;
    }
}
