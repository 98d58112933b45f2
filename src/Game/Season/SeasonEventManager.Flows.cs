namespace Lexora.SeasonEvent;

/// <content>
/// Sequences of popups about the event. Only one flow runs at a time. Others are ignored while it runs. Before opening
/// a popup, a flow checks that the player is still in the lobby or the event's window. Otherwise the popup is shown
/// later.
/// </content>
public sealed partial class SeasonEventManager
{
    private const double TutorialDelay = 1;

    private Task running = Task.CompletedTask;

    /// <summary>Opens the event's window after a click on its lobby button.</summary>
    public void OpenEventWindow() => RunFlow(token => OpenEventWindowAsync(isAutoOpen: false, token)).Forget();

    /// <summary>Opens the event's window after a level of the event.</summary>
    public Task AutoOpenAfterLevelAsync() => RunFlow(token => OpenEventWindowAsync(isAutoOpen: true, token));

    /// <summary>
    /// Shows the gifts that the player has earned in earlier events but not collected. Then informs the player if the
    /// current event expired before they completed it.
    /// </summary>
    public Task AutoResolveExpiredAsync() =>
        RunFlow(async token =>
        {
            if (_def != null)
            {
                // Also grant gifts that another device has synced in the meantime.
                GrantLeftoverGifts(_def);
            }

            if (_unshownGifts.Count > 0 && await WaitUntilCanShow(token))
            {
                var gifts = _unshownGifts;
                _unshownGifts = [];
                await _presenter.ShowRewardAsync(gifts, RewardSlot.Final, token);
            }

            await ShowFailedOnceAsync(token);
        });

    /// <summary>Announces the unlocked event as soon as no other popup is open in the lobby.</summary>
    public async Task RunUnlockCeremonyAsync(CancellationToken ct)
    {
        if (!IsCeremonyDue)
        {
            return;
        }

        await PresentationQueue.Instance.WaitUndimmed(Frame.Delay(_delayBeforeShowingUnlockPopup, ct), ct);
        try
        {
            LogOnce(_store.StartedLogged, _analytics.Started, _store.SetStartedLogged);
            FTUEManager.Instance.ResetTutorialStepTimer();
            _analytics.TutorialStep(FtueSeasonStep.Unlocked);
            await _presenter.ShowUnlockAsync(_def!, ct);
            ct.ThrowIfCancellationRequested();
            _store.SetUnlockShown();
            _store.Save();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            launch!.UnlockCeremonyFailed = true;
            Log.Error($"[SeasonEventManager] unlock ceremony error: {exception}");
        }

        RefreshLobby();
    }

    /// <summary>Waits until the current flow has ended.</summary>
    public Task WaitUntilIdle(CancellationToken token) => running.WaitAsync(token);

    private Task RunFlow(Func<CancellationToken, Task> flow) =>
        running.IsCompleted ? running = RunFlowAsync(flow) : Task.CompletedTask;

    private async Task RunFlowAsync(Func<CancellationToken, Task> flow)
    {
        try
        {
            await flow(Destruction);
        }
        catch (OperationCanceledException) { }
        catch (Exception exception)
        {
            Log.Error($"[SeasonEventManager] flow error: {exception}");
        }
    }

    /// <summary>
    /// Waits until a popup can be shown in the event's window or the lobby. Returns false if the player has left the
    /// lobby.
    /// </summary>
    private async Task<bool> WaitUntilCanShow(CancellationToken ct)
    {
        if (_presenter.IsMainWindowOpen)
        {
            // Wait until the popups in front of the event's window are closed, such as "how to play".
            await PopUpsManager.WhenAllClosed(static popUp => popUp is not SeasonEventScreen, ct);
        }

        if (!_presenter.IsMainWindowOpen)
        {
            await PresentationQueue.Instance.Free(PresentationPriority.PopUp, ct);
        }

        return ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby;
    }

    private async Task OpenEventWindowAsync(bool isAutoOpen, CancellationToken ct)
    {
        if (HasWindow)
        {
            await ShowWindowAsync(launch!, isAutoOpen, ct);
        }

        await ShowFailedOnceAsync(ct);
    }

    private async Task ShowWindowAsync(SeasonLaunch shown, bool isAutoOpen, CancellationToken ct)
    {
        if (!_store.WidgetOpened)
        {
            _store.SetWidgetOpened();
            _store.Save();
            _lobbyView?.SetOpened(true);
        }

        var showTutorial = _service.ShouldShowTutorial(MainGameLevel);
        var progress = _service.GetProgress();
        _analytics.WindowShown(
            shown.Def,
            !_store.TutorialDone,
            _service.NextLevelNumber(),
            progress.TotalLevels,
            TimeToEndSeconds
        );
        var animateCompletion = isAutoOpen && _store.CompletedLevels > shown.LastShownCompletedLevels;
        shown.LastShownCompletedLevels = _store.CompletedLevels;
        await _presenter.ShowMainWindowAsync(
            progress,
            isFirstShown: false,
            isAutoOpen,
            animateCompletion,
            isFtue: showTutorial,
            ct
        );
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
    }

    private async Task RunHowToPlayTutorialAsync(CancellationToken ct)
    {
        // Let the player look at the event's window before explaining it.
        await Frame.Delay(TutorialDelay, Time.Unscaled, ct);
        if (_presenter.IsMainWindowOpen)
        {
            FTUEManager.Instance.ResetTutorialStepTimer();
            _analytics.TutorialStep(FtueSeasonStep.Widget);
            _analytics.TutorialStep(FtueSeasonStep.HowToPlay);
            await _presenter.ShowHowToPlayAsync(ct);
            _store.SetTutorialDone();
            _store.Save();
        }
    }

    /// <summary>Shows each reached gift, and grants it when the player has collected it.</summary>
    private async Task ResolveRewardsAsync(CancellationToken ct)
    {
        foreach (var milestone in _service.GetClaimableIntermediateMilestones())
        {
            if (!await WaitUntilCanShow(ct))
            {
                return;
            }

            await _presenter.ShowRewardAsync(milestone.Rewards!, RewardSlot.Intermediate, ct);
            ct.ThrowIfCancellationRequested();
            ClaimIntermediate(milestone);
            _presenter.RefreshMainWindowProgress(_service.GetProgress());
        }

        if (Status == SeasonEventStatus.Completed && await WaitUntilCanShow(ct))
        {
            var rewards = _service.FinalRewards();
            await _presenter.ShowFinishedAsync(completed: true, rewards, ct);
            ct.ThrowIfCancellationRequested();
            ClaimFinal(rewards);
        }
    }

    /// <summary>Grants a gift, unless the player has already collected it on another device.</summary>
    private void ClaimIntermediate(SeasonMilestone milestone)
    {
        if (!_store.IsMilestoneClaimed(milestone.Levels))
        {
            _store.MarkMilestoneClaimed(milestone.Levels);
            Claim(RewardSlot.Intermediate, milestone.Levels, milestone.Rewards!);
        }
    }

    private void ClaimFinal(IReadOnlyList<SeasonReward> rewards)
    {
        if (!_store.FinalClaimed)
        {
            _store.MarkFinalClaimed();
            Claim(RewardSlot.Final, _store.CompletedLevels, rewards);
            launch!.HoldFinishedWidget = true;
            _analytics.Finished(_def!, completed: true, TimeToEndSeconds, _store.CompletedLevels);
        }
    }

    private void Claim(RewardSlot slot, int levels, IReadOnlyList<SeasonReward> rewards)
    {
        _granter.Grant(rewards, ReceiveReason, EventId);
        _store.Save();
        _analytics.RewardCollected(_def!, slot, levels, rewards);
    }

    /// <summary>
    /// Informs the player once that the event expired before they completed it, after showing the gifts that they have
    /// reached but not collected.
    /// </summary>
    private async Task ShowFailedOnceAsync(CancellationToken ct)
    {
        if (
            !IsAvailable
            || !_service.ShouldShowFailedWindow()
            || _store.FailedAcknowledged
            || launch is not { FailedShown: false }
            || !await WaitUntilCanShow(ct)
        )
        {
            return;
        }

        launch.FailedShown = true;
        await ResolveRewardsAsync(ct);
        _lobbyView?.IsShown = false;
        await _presenter.ShowFailedAsync(ct);
        ct.ThrowIfCancellationRequested();
        _analytics.Finished(_def!, completed: false, TimeToEndSeconds, _store.CompletedLevels);
        _store.SetFailedAcknowledged();
        _store.Save();
        RefreshLobby();
    }

    private async Task EnsureThemeArtAsync(SeasonLaunch requested, CancellationToken ct)
    {
        try
        {
            if (await _themeArt.EnsureReadyAsync(requested.Def, ArtReadyTimeout, ct) && requested == launch)
            {
                if (_service.ShouldLogDownload())
                {
                    LogOnce(_store.DownloadedLogged, _analytics.Downloaded, _store.SetDownloadedLogged);
                }

                RefreshLobby();
            }
        }
        catch (Exception exception)
        {
            Log.Error($"[SeasonEventManager] theme art prefetch error: {exception}");
        }
    }

    /// <summary>Sends an analytics event once per run of the season event.</summary>
    private void LogOnce(bool isLogged, Action<SeasonEventDefinition> notify, Action markLogged)
    {
        if (!isLogged)
        {
            notify(_def!);
            markLogged();
            _store.Save();
        }
    }
}
