namespace Lexora.UI;

/// <content>What the lobby opens of its own accord, one after the other.</content>
public sealed partial class MainMenuManager
{
    /// <summary>Seconds in which the player sees how the path goes on.</summary>
    private const float PathViewTime = 1;

    private Routine? popUpFlow;

    /// <summary>Whoever has closed his return gifts is asked again when he comes back, and not before.</summary>
    private bool hasReturned;

    private PopUpPriorityCollection PopUpPriorityCollection => ConfigController.ConfigNullChecker(ref field);

    private void StartPopUpFlow(bool isAfterChangeOfLanguage = false)
    {
        popUpFlow?.Stop();
        popUpFlow = Run(isAfterChangeOfLanguage ? ShowSplashAfterPopUps : ShowPopUps);
    }

    /// <summary>
    /// In their order: what the player has won, what is for sale, what is new. Each opens what is due by now, if anything is, and ends
    /// when that is closed. Only an offer waits for a host, a moment, for its art. The next one begins when no other popup is open either.
    /// All of it runs again whenever the player comes back to the window.
    /// </summary>
    private Func<CancellationToken, Task>[] Steps =>
        [
            PurchaseHandler.Instance.ShowDelayedSuccessPopups,
            BonusLevelLauncher.Instance.ShowWonLevel,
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
            // Who comes from a level of the event finds its window when the cover sinks, and not the lobby for a moment.
            await ShowSeasonEvent(token);
            token.ThrowIfCancellationRequested();
        }
        else if (lastGameType == GameType.DailyChallenge)
        {
            // The calendar too.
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
        var comesFromThere = lastGameType == GameType.SeasonEvent;
        lastGameType = comesFromThere ? GameType.MainGame : lastGameType;
        return comesFromThere
            ? SeasonEventManager.Instance.AutoOpenAfterLevelAsync()
            : SeasonEventManager.Instance.AutoResolveExpiredAsync();
    }

    private Task PauseOnPath(CancellationToken token) =>
        isInitialLoad
            ? Task.CompletedTask
            : PresentationQueue.Instance.WaitUndimmed(Frame.Delay(PathViewTime, token), token);

    /// <summary>An event or an offer can end, and the next begin, while the lobby is open.</summary>
    private async Task WatchEventCalendar(CancellationToken token)
    {
        while (true)
        {
            await EventCalendar.Instance.WaitForChange(token);
            EventCalendar.Instance.RequestUpdateIfDue(QueuePendingPopUps);
        }
    }

    /// <summary>What was reached on the path, on the bar above it, or on both at once.</summary>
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

    /// <summary>The bar rises when the path has moved on, and what it has reached is shown after that.</summary>
    /// <returns>Whether there was anything.</returns>
    private async Task<bool> ShowBarGifts(CancellationToken token)
    {
        if (playAnimation)
        {
            await PresentationQueue.Instance.WaitUndimmed(Frame.Until(() => !playAnimation, token), token);
        }

        return await progressBarGift.ShowGifts(token);
    }

    private async Task ShowOrderedPopUps(CancellationToken token)
    {
        foreach (var type in PopUpPriorityCollection.OrderedPopUps)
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
        _ = type switch
        {
            PopUpType.HolidayOfferPopup => HolidayOfferService.Instance.TryShowAutoPopUp(out popUp),
            PopUpType.WelcomeBack => hasReturned && WelcomeBackManager.Instance.TryOpenAutoCollectPopup(out popUp),
            _ => false,
        };
        hasReturned &= popUp is not WelcomeBackPopUpView;
        return popUp;
    }

    /// <summary>Introduces one new thing at most.</summary>
    private async Task ShowSplash(CancellationToken token)
    {
        if (!await ShowBarGifts(token) && !await ShowColorLevelSplash(token))
        {
            DailyChallengeManager.Instance.TryShowSplash();
        }
    }

    private async Task<bool> ShowColorLevelSplash(CancellationToken token)
    {
        // A bonus level comes first, and the colours are introduced when they are next.
        if (
            !ColorLevelsManager.IsColorLevelsEnabled
            || SaveManager.IsColorLevelSplashShown
            || ServicesController.Instance.BonusLevelService?.GetState() is { IsNextToPlay: true }
        )
        {
            return false;
        }

        // It may have to come from afar, and the player does something else meanwhile.
        var level = await LevelsRepositoryService.Instance.GetCurrentLevelAsync();
        await PresentationQueue.Instance.Free(PresentationPriority.PopUp, token);
        token.ThrowIfCancellationRequested();
        if (
            !LevelManager.IsColorLevel(level)
            || SaveManager.Instance.HasBoardState(SaveManager.CurrentLevel, GameType.MainGame)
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
