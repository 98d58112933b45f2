namespace Lexora.UI;

/// <content>Popups that the lobby opens automatically, one after the other.</content>
public sealed partial class MainMenuManager
{
    /// <summary>Seconds before the first gift or offer, so that the player sees the animation of the path.</summary>
    private const float PathViewTime = 1;

    private Routine? popUpFlow;

    /// <summary>
    /// Whether the gifts for returning players can open automatically. Set when the player returns to the lobby or to
    /// the window, and reset when the gifts are shown.
    /// </summary>
    private bool hasReturned;

    private PopUpPriorityCollection PopUpPriorityCollection => ConfigController.ConfigNullChecker(ref field);

    private void StartPopUpFlow(bool isAfterChangeOfLanguage = false)
    {
        popUpFlow?.Stop();
        popUpFlow = Run(isAfterChangeOfLanguage ? ShowSplashAfterPopUps : ShowPopUps);
    }

    /// <summary>
    /// The steps in which the lobby opens automatic popups: rewards first, then offers, then new features. Each step
    /// opens its popup if one is due and ends when it is closed. The next step starts when no other popup is open. All
    /// steps run each time the player returns to the lobby or to the window.
    /// </summary>
    private Func<CancellationToken, Task>[] Steps =>
        [
            PurchaseHandler.Instance.ShowDelayedSuccessPopups,
            BonusLevelLauncher.Instance.ShowResult,
            ShowSeasonEvent,
            DailyChallengeManager.Instance.ShowCompletionPopups,
            PauseOnPath,
            ShowLevelGift,
            dailyGoals.ShowReward,
            EventCalendar.Instance.ApplyUpdate,
            ShowOrderedPopUps,
            SeasonEventManager.Instance.RunUnlockCeremonyAsync,
            ShowSplash,
        ];

    private async Task ShowPopUps(CancellationToken token)
    {
        if (lastGameType == GameType.SeasonEvent)
        {
            // Open the event's window behind the screen transition, so that the lobby isn't briefly visible before it.
            await ShowSeasonEvent(token);
            token.ThrowIfCancellationRequested();
        }
        else if (lastGameType == GameType.DailyChallenge)
        {
            // Open the daily challenge's calendar behind the screen transition, so that the lobby isn't briefly visible
            // before it.
            await DailyChallengeManager.Instance.ShowCompletionPopups(token);
            token.ThrowIfCancellationRequested();
        }

        await Frame.Until(static () => ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby, token);
        await PresentationQueue.Instance.RunInOrder(Steps, token);
    }

    private Task ShowSplashAfterPopUps(CancellationToken token) =>
        PresentationQueue.Instance.RunInOrder([ShowSplash], token);

    private Task ShowSeasonEvent(CancellationToken token)
    {
        if (lastGameType != GameType.SeasonEvent)
        {
            return SeasonEventManager.Instance.AutoResolveExpiredAsync();
        }

        lastGameType = GameType.MainGame;
        return SeasonEventManager.Instance.AutoOpenAfterLevelAsync();
    }

    private Task PauseOnPath(CancellationToken token) =>
        isInitialLoad
            ? Task.CompletedTask
            : PresentationQueue.Instance.WaitUndimmed(Frame.Delay(PathViewTime, token), token);

    /// <summary>Updates the lobby when an event or an offer starts or ends while it is open.</summary>
    private async Task WatchEventCalendar(CancellationToken token)
    {
        while (true)
        {
            await EventCalendar.Instance.WaitForChange(token);
            EventCalendar.Instance.RequestUpdateIfDue(QueuePendingPopUps);
        }
    }

    /// <summary>
    /// Shows the gift that the player has reached on the progress bar or on the path. Gifts from both share one popup.
    /// </summary>
    private async Task ShowLevelGift(CancellationToken token)
    {
        if (ProgressBarGiftManager.Instance.IsGiftNext)
        {
            await ShowBarGifts(token);
        }
        else if (GiftMilestoneManager.Instance.ShowReached() is { } gift)
        {
            await gift.Finished.WaitAsync(token);
        }
    }

    /// <summary>
    /// Shows the rewards and features that the player has reached on the progress bar, after the animations of the
    /// level path and the bar.
    /// </summary>
    /// <returns>Whether a popup was shown.</returns>
    private async Task<bool> ShowBarGifts(CancellationToken token)
    {
        if (playAnimation && ProgressBarGiftManager.Instance.IsStepReached)
        {
            await PresentationQueue.Instance.WaitUndimmed(Frame.Until(() => !playAnimation, token), token);
        }

        return await progressBarGift.ShowGifts(token);
    }

    private async Task ShowOrderedPopUps(CancellationToken token)
    {
        // A link to the holiday offer opens it even if the settings don't.
        IEnumerable<PopUpType> linked = HolidayOfferService.HasDeepLink ? [PopUpType.HolidayOfferPopup] : [];
        foreach (var type in PopUpPriorityCollection.OrderedPopUps.Union(linked))
        {
            if (type == PopUpType.HolidayOfferPopup)
            {
                await PresentationQueue.Instance.WaitUndimmed(HolidayOfferService.Instance.WaitForArt(token), token);
            }

            if (TryShow(type) is { } shown)
            {
                await shown.Finished.WaitAsync(token);
            }
        }
    }

    private PopUp? TryShow(PopUpType type)
    {
        PopUp? popUp = null;
        switch (type)
        {
            case PopUpType.HolidayOfferPopup:
                HolidayOfferService.Instance.TryShowAutoPopUp(out popUp);
                break;
            case PopUpType.WelcomeBack when hasReturned:
                WelcomeBackManager.Instance.TryOpenAutoCollectPopup(out popUp);
                break;
        }

        hasReturned &= popUp is not WelcomeBackPopUpView;
        return popUp;
    }

    /// <summary>Introduces at most one new feature.</summary>
    private async Task ShowSplash(CancellationToken token)
    {
        if (!await ShowBarGifts(token) && !await ShowColorLevelSplash(token))
        {
            DailyChallengeManager.Instance.TryShowSplash();
        }
    }

    private async Task<bool> ShowColorLevelSplash(CancellationToken token)
    {
        // Don't introduce the color levels yet if a bonus level comes first, or anymore if the player already knows them
        // from the tutorial.
        if (
            !ColorLevelsManager.IsColorLevelsEnabled
            || SaveManager.IsColorLevelSplashShown
            || SaveManager.IsColorLevelCompleted
            || ServicesController.Instance.BonusLevelService?.GetState() is { IsNextToPlay: true }
        )
        {
            return false;
        }

        // Loading the level can take time if it must be downloaded. Afterwards, wait until the popups that the player
        // has opened in the meantime are closed.
        var number = SaveManager.CurrentLevel;
        var level = await LevelsRepositoryService.Instance.GetMainLevelAsync(number);
        await PresentationQueue.Instance.Free(PresentationPriority.PopUp, token);
        token.ThrowIfCancellationRequested();
        if (
            !LevelManager.IsColorLevel(level)
            || SaveManager.CurrentLevel != number
            || SaveManager.Instance.HasBoardState(number, GameType.MainGame)
            || PopUpsManager.ShowPopUp<ColorLevelSplashPopup>() is not { } splash
        )
        {
            return false;
        }

        splash.OnClosed += Play;
        return true;

        void Play(PopUp closed)
        {
            closed.OnClosed -= Play;
            playButton.OnClick();
        }
    }
}
