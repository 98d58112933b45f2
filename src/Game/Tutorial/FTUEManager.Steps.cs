namespace Lexora.FTUE;

/// <content>The conditions under which each tutorial is shown.</content>
public sealed partial class FTUEManager
{
    /// <summary>
    /// Seconds between the second tutorial and the third one. The third one is invisible at first, and only appears if
    /// the player makes no move for some more seconds.
    /// </summary>
    private const float ContinueHintDelay = 1;

    /// <summary>Whether the board accepts input and no tile is moving or being dragged.</summary>
    internal static bool IsBoardAtRest =>
        GameManager.AcceptInput
        && WordManager.Instance.visibleWords.TrueForAll(static word => word.currentWordState == WordState.None);

    private async Task<bool> TryShowIntroPopupAsync(int level) =>
        !SaveManager.IsIntroCompleted
        && level <= 1
        && await ShowTutorialAsync<FTUEFirstOpenPopup>(
            FTUEStep.Intro,
            static () => SaveManager.IsIntroCompleted = true,
            turn: PresentationPriority.FullScreen
        );

    /// <returns>True if the player has completed this tutorial, either just now or earlier.</returns>
    private async Task<bool> TryShowCategoryCompletePopupAsync()
    {
        if (
            (!SaveManager.IsCategoryCompleted || hasLanguageChanged)
            && await CanDrag(
                FTUECategoryPopup.From,
                FTUECategoryPopup.To,
                orElse: CategoryManager.Instance.IsAnyCategoryFound
            )
        )
        {
            hasLanguageChanged = false;
            await ShowTutorialAsync<FTUECategoryPopup>(FTUEStep.CategoryComplete, static () =>
                SaveManager.IsCategoryCompleted = true
            );
        }

        return SaveManager.IsCategoryCompleted;
    }

    /// <inheritdoc cref="TryShowCategoryCompletePopupAsync"/>
    private async Task<bool> TryShowMergePopupAsync()
    {
        if (!SaveManager.IsMergeCompleted && await CanDrag(FTUEMergePopup.From, FTUEMergePopup.To))
        {
            await ShowTutorialAsync<FTUEMergePopup>(FTUEStep.Merge, static () => SaveManager.IsMergeCompleted = true);
        }

        return SaveManager.IsMergeCompleted;
    }

    private async Task TryShowContinueLevelPopupAsync()
    {
        if (!SaveManager.IsContinueLevelCompleted && !LevelEndToken.IsCancellationRequested)
        {
            await Frame.Delay(ContinueHintDelay, LevelEndToken);
            if (!IsBoardAtRest)
            {
                // Wait for the end of a drag, because opening the popup would interrupt it, even while the popup is
                // invisible.
                await Frame.Until(static () => IsBoardAtRest, LevelEndToken);
            }

            await ShowTutorialAsync<FTUEContinueLevelPopup>(
                FTUEStep.ContinueLevel,
                static () => SaveManager.IsContinueLevelCompleted = true,
                order: 0
            );
        }
    }

    private async Task<bool> TryShowHintPopupAsync() =>
        !SaveManager.IsHintCompleted
        && SaveManager.HasReached(ConfigController.Instance.GetConfig<GameplaySettings>().HintUnlockLevel)
        && await ShowTutorialAsync<FTUEHintPopup>(FTUEStep.Hint, static () => SaveManager.IsHintCompleted = true);

    [Unused]
    private async Task<bool> TryShowExtraCategoryPopupAsync() =>
        !SaveManager.IsExtraCategoryCompleted
        && await ShowTutorialAsync<FTUEExtraCategoryPopup>(FTUEStep.ExtraCategory, static () =>
            SaveManager.IsExtraCategoryCompleted = true
        );

    private async Task<bool> TryShowHardModePopupAsync() =>
        !SaveManager.IsHardModeCompleted
        && LevelManager.Instance.GetCurrentLevelDifficulty() == LevelDifficultyState.Hard
        && await ShowTutorialAsync<FTUEHardModePopup>(
            FTUEStep.HardMode,
            static () => SaveManager.IsHardModeCompleted = true,
            turn: PresentationPriority.FullScreen
        );

    /// <summary>
    /// Shows a short splash screen at the first attempt at a hard level. The first hard level has a tutorial instead.
    /// </summary>
    private static bool TryShowHardModeSplashPopup(LevelLoadedEvent loaded) =>
        !loaded.isContinued
        && SaveManager.GetLevelAttempts(GameManager.Instance.CurrentGameType) == 0
        && LevelManager.Instance.GetCurrentLevelDifficulty() == LevelDifficultyState.Hard
        && PopUpsManager.ShowPopUp<HardModeSplashPopup>() != null;

    private async Task TryShowColorLevelPopupAsync()
    {
        if (!SaveManager.IsColorLevelCompleted && LevelManager.IsCurrentColorLevel())
        {
            await ShowTutorialAsync<FTUEColorLevelPopup>(FTUEStep.ColorLevel, static () =>
                SaveManager.IsColorLevelCompleted = true
            );
        }
    }

    private async Task TryShowEnergyFTUEPopUpAsync()
    {
        if (
            !PresentationQueue.Instance.IsPopUpOpenOrPending
            && EnergyManager.Instance is { FTUECompleted: false, Unlocked: true, TotalEnergy: >= 0 }
        )
        {
            await ShowTutorialAsync<FTUEEnergyPopup>(FTUEStep.EnergySystem, static () =>
                SaveManager.IsEnergyFTUECompleted = true
            );
        }
    }

    private async Task<bool> TryShowGluedTilesPopupAsync() =>
        !PresentationQueue.Instance.IsPopUpOpenOrPending
        && !GluedTilesManager.Instance.FTUECompleted
        && LevelManager.Instance.IsGluedTilesLevel(LevelManager.Instance.CurrentLoadedLevel)
        && await ShowTutorialAsync<FTUEGluedTiles>(FTUEStep.GluedTiles, static () =>
            SaveManager.IsGluedTilesFTUECompleted = true
        );

    private async Task<bool> TryShowScrewdriverPopupAsync() =>
        !PresentationQueue.Instance.IsPopUpOpenOrPending
        && !ScrewdriverManager.Instance.FTUECompleted
        && LevelManager.Instance.IsScrewdriverLevel(LevelManager.Instance.CurrentLoadedLevel)
        && await ShowTutorialAsync<FTUEScrewdriver>(FTUEStep.Screwdriver, static () =>
            SaveManager.IsScrewdriverFTUECompleted = true
        );

    /// <summary>
    /// Waits until the board is at rest and returns whether the tutorial's drag would still complete a row. The player
    /// can move tiles or even win before the tutorial opens.
    /// </summary>
    private static async Task<bool> CanDrag(int from, int to, Func<bool>? orElse = null)
    {
        if (!IsBoardAtRest)
        {
            await Frame.Until(static () => IsBoardAtRest, LevelEndToken);
        }

        return !GameManager.Instance.IsCompleted && (DragTutorial.Completes(from, to) || orElse?.Invoke() == true);
    }

    private static CancellationToken LevelEndToken => WordManager.Instance.LevelEndToken;

    /// <summary>Shows a tutorial as soon as the presentation queue allows it, and waits for its end.</summary>
    /// <param name="markCompleted">Called if the player has completed the tutorial.</param>
    /// <returns>Whether the tutorial was shown. False if the level was restarted or left in the meantime.</returns>
    private async Task<bool> ShowTutorialAsync<T>(
        FTUEStep step,
        Action markCompleted,
        int order = -1,
        PresentationPriority turn = PresentationPriority.PopUp
    )
        where T : PopUp
    {
        var currentAttempt = attempt;
        if (!PopUpsManager.IsOpen<T>())
        {
            await PresentationQueue.Instance.Free(turn, LevelEndToken);
        }

        if (step is not (FTUEStep.EnergySystem or FTUEStep.GluedTiles or FTUEStep.Screwdriver))
        {
            // Analytics measure the other three from the start of the previous step.
            ResetTutorialStepTimer();
        }

        if (
            currentAttempt != attempt
            || !GameManager.Instance.IsGameActive
            || PopUpsManager.ShowPopUp<T>(orderInLayer: order) is not { } tutorial
        )
        {
            return false;
        }

        // Don't wait until a drag tutorial has faded out, because the next one fades in at the same time.
        await (tutorial is DragTutorial ? tutorial.Left : tutorial.Finished);
        if (tutorial is not ITutorial { IsCompleted: false })
        {
            markCompleted();
            SendTutorialStepAnalyticsEvent(step);
        }

        return true;
    }
}
