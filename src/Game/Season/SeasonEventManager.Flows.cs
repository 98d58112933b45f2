namespace Lexora.SeasonEvent;

/// <content>What the player sees of the event, step by step. One such flow runs at a time, and a second one is dropped.</content>
public sealed partial class SeasonEventManager
{
    private const double FirstLook = 1;

    /// <summary>The door was pressed.</summary>
    public void OpenEventWindow() => RunFlow(token => OpenEventWindowAsync(isAutoOpen: false, token));

    public void RunFlow(Func<CancellationToken, Task> flow) => RunFlowAsync(flow).Forget();

    /// <summary>Opens the event's window after one of its levels, and tells whether it did.</summary>
    public async Task<bool> AutoOpenAfterLevelAsync()
    {
        var isShown = false;
        await RunFlowAsync(async token => isShown = await OpenEventWindowAsync(isAutoOpen: true, token));
        return isShown;
    }

    /// <summary>Tells the player of an event whose time has run out, and shows what was still to come from the one before.</summary>
    public Task AutoResolveExpiredAsync() => RunFlowAsync(async token =>
    {
        if (_lateGifts is { Count: > 0 } gifts)
        {
            _lateGifts = [];
            EconomyManager.Instance.CoinWallet.Unwrap(SeasonEventPresenter.ToRewardList(gifts));
            await _presenter.ShowRewardAsync(gifts, RewardSlot.Final, token);
        }

        if (IsAvailable && _def != null && _service.Evaluate(Journey) == SeasonEventStatus.Failed)
        {
            await ShowFailedOnceAsync(token);
        }
    });

    private async Task RunFlowAsync(Func<CancellationToken, Task> flow)
    {
        if (_flowRunning)
        {
            return;
        }

        _flowRunning = true;
        try
        {
            await flow(Destruction);
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception exception)
        {
            Log.Error($"[SeasonEventManager] flow error: {exception}");
        }
        finally
        {
            _flowRunning = false;
        }
    }

    private async Task<bool> OpenEventWindowAsync(bool isAutoOpen, CancellationToken ct)
    {
        if (!IsAvailable || _def == null)
        {
            return false;
        }

        var journey = Journey;
        switch (_service.Evaluate(journey))
        {
            case SeasonEventStatus.NotAvailable:
                return false;
            case SeasonEventStatus.Failed:
                await ShowFailedOnceAsync(ct);
                return false;
        }

        MarkWidgetOpened();
        var (isTutorialDone, showTutorial, progress) = (_store.TutorialDone, _service.ShouldShowTutorial(journey), _service.GetProgress());
        _analytics.WindowShown(_def, !isTutorialDone, _service.NextLevelNumber(), progress.TotalLevels, TimeToEndSeconds);
        var animateCompletion = isAutoOpen && _store.CompletedLevels > _lastShownCompletedLevels;
        _lastShownCompletedLevels = _store.CompletedLevels;
        await _presenter.ShowMainWindowAsync(progress, isFirstShown: false, isAutoOpen, animateCompletion, isFtue: showTutorial, ct);
        if (showTutorial)
        {
            await RunHowToPlayTutorialAsync(ct);
            _presenter.ReleaseMainWindowFtue();
        }

        if (await _presenter.WaitMainWindowRevealAsync(ct))
        {
            await ResolveRewardsAsync(ct);
        }

        await _presenter.WaitMainWindowClosedAsync(ct);
        RefreshLobby();
        if (IsLobbyCalm && _service.Evaluate(journey) == SeasonEventStatus.Failed)
        {
            await ShowFailedOnceAsync(ct);
        }

        return true;
    }

    private async Task RunHowToPlayTutorialAsync(CancellationToken ct)
    {
        FTUEManager.Instance.ResetTutorialStepTimer();
        _analytics.TutorialStep(FtueSeasonStep.Widget);
        _analytics.TutorialStep(FtueSeasonStep.HowToPlay);

        // The new place is seen before anything is said about it.
        await Frame.Delay(FirstLook, Time.Unscaled, ct);
        await _presenter.ShowHowToPlayAsync(ct);
        _store.SetTutorialDone();
        _store.Save();
    }

    /// <summary>Shows each gift that was reached, and pays it once the player has taken it.</summary>
    private async Task ResolveRewardsAsync(CancellationToken ct)
    {
        foreach (var milestone in _service.GetClaimableIntermediateMilestones())
        {
            await _presenter.ShowRewardAsync(milestone.Rewards!, RewardSlot.Intermediate, ct);
            ct.ThrowIfCancellationRequested();
            ClaimIntermediate(milestone);
            _presenter.RefreshMainWindowProgress(_service.GetProgress());
        }

        if (_service.Evaluate(Journey) == SeasonEventStatus.Completed && !_store.FinalClaimed)
        {
            var rewards = _service.FinalRewards();
            await _presenter.ShowFinishedAsync(completed: true, rewards, ct);
            ct.ThrowIfCancellationRequested();
            if (_store.FinalClaimed)
            {
                return;
            }

            ClaimFinal(rewards);
            _holdFinishedWidget = true;
            _analytics.Finished(_def!, completed: true, TimeToEndSeconds, _store.CompletedLevels);
        }
    }

    /// <summary>While it was shown, another device may have told that it was taken there.</summary>
    private void ClaimIntermediate(SeasonMilestone milestone)
    {
        if (_store.IsMilestoneClaimed(milestone.Levels))
        {
            return;
        }

        _store.MarkMilestoneClaimed(milestone.Levels);
        _granter.Grant(milestone.Rewards, ReceiveReason, EventId);
        _store.Save();
        _analytics.RewardCollected(_def!, RewardSlot.Intermediate, milestone.Levels, milestone.Rewards);
    }

    private void ClaimFinal(IReadOnlyList<SeasonReward> rewards)
    {
        _store.MarkFinalClaimed();
        _granter.Grant(rewards, ReceiveReason, EventId);
        _store.Save();
        _analytics.RewardCollected(_def!, RewardSlot.Final, _store.CompletedLevels, rewards);
    }

    private async Task ShowFailedOnceAsync(CancellationToken ct)
    {
        if (_store.FailedAcknowledged || _failedShownThisSession || !_service.ShouldShowFailedWindow())
        {
            return;
        }

        _failedShownThisSession = true;
        await ResolveRewardsAsync(ct);
        RetireLobbyWidget();
        await _presenter.ShowFailedAsync(ct);
        ct.ThrowIfCancellationRequested();
        _analytics.Finished(_def!, completed: false, TimeToEndSeconds, _store.CompletedLevels);
        _store.SetFailedAcknowledged();
        _store.Save();
        RefreshLobby();
    }

    /// <summary>Waits for a lobby in which nothing else happens, and opens the door there.</summary>
    private async Task RunUnlockCeremonyAsync(CancellationToken ct)
    {
        try
        {
            do
            {
                await Frame.Until(static () => IsLobbyCalm, ct);
                await Frame.Delay(_delayBeforeShowingUnlockPopup, ct);
            }
            while (!IsLobbyCalm);

            TryLogStarted(_service.Evaluate(Journey));
            FTUEManager.Instance.ResetTutorialStepTimer();
            _analytics.TutorialStep(FtueSeasonStep.Unlocked);
            await _presenter.ShowUnlockAsync(_def!, ct);
            ct.ThrowIfCancellationRequested();
            _store.SetUnlockShown();
            _store.Save();
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception exception)
        {
            _unlockCeremonyFailed = true;
            Log.Error($"[SeasonEventManager] unlock ceremony error: {exception}");
        }

        _unlockCeremonyRunning = false;
        if (!ct.IsCancellationRequested)
        {
            RefreshLobby();
        }
    }

    private async Task EnsureThemeArtAsync(CancellationToken ct)
    {
        try
        {
            var (isReady, def) = (false, _def);
            try
            {
                isReady = await _themeArt.EnsureReadyAsync(def, ArtReadyTimeout, ct);
            }
            finally
            {
                _prefetchRunning = false;
            }

            if (isReady)
            {
                LogDownloadedOnce();
            }

            if (isReady || def != _def)
            {
                RefreshLobby();
            }
        }
        catch (Exception exception)
        {
            Log.Error($"[SeasonEventManager] theme art prefetch error: {exception}");
        }
    }
}
