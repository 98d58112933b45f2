namespace Lexora.BonusLevels.Services;

/// <summary>Leads from the lobby into a bonus level and back, and shows what a won one has paid.</summary>
public sealed class BonusLevelLauncher
    : SceneSingleton<BonusLevelLauncher>,
        IEventObserver<BonusLevelRequestedEvent>,
        IEventObserver<ScreenTransitionCompletedEvent>
{
    private const string LogPrefix = "[BonusLevelLauncher]";

    private Routine? loadTimeout;
    private Routine? playtimeHeartbeat;
    private bool showCompletePopupOnReturn;
    private IReadOnlyList<Reward>? pendingRewards;

    public float loadTimeoutSeconds { get; init; } = 10;

    public float playtimeSaveIntervalSeconds { get; init; } = 5;

    private static IBonusLevelService? Service => ServicesController.Instance.BonusLevelService;

    /// <summary>While the cover rises, the page's player gets ready.</summary>
    public void OnNotify(BonusLevelRequestedEvent requested)
    {
        PlayableLevelWebViewFactory.WarmUp();
        EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.BonusLevel, playAnimation: true));
    }

    public void OnNotify(ScreenTransitionCompletedEvent completed)
    {
        if (completed.screen == ScreenType.BonusLevel)
        {
            Play();
        }
    }

    /// <summary>Tells the player back in the lobby that the level is won, and then what it has paid.</summary>
    public async Task ShowWonLevel(CancellationToken token)
    {
        if (
            showCompletePopupOnReturn
            && PopUpsManager.ShowPopUp<BonusLevelCompletePopup>(placement: PopUpPlacement.Overlay) is { } popup
        )
        {
            showCompletePopupOnReturn = false;
            await popup.Finished.WaitAsync(token);
        }

        if (ShowRewards() is { } gift)
        {
            await gift.Finished.WaitAsync(token);
        }
    }

    protected override void OnEnabled()
    {
        Object.Stage!.PauseChanged += SetPlaytimeInterrupted;
        Object.Stage.FocusChanged += OnFocusChanged;
        Object.Stage.Quitting += OnQuitting;
    }

    protected override void OnDisabled()
    {
        StopTimers();
        Object.Stage!.PauseChanged -= SetPlaytimeInterrupted;
        Object.Stage.FocusChanged -= OnFocusChanged;
        Object.Stage.Quitting -= OnQuitting;

        // Nobody would let the game's own sounds go on.
        Mixer.Main.Resume(nameof(BonusLevelLauncher));
    }

    private static void ReturnToLobby() =>
        EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.MainMenu, playAnimation: true));

    private static void OnQuitting() => SetPlaytimeInterrupted(true);

    private static void OnFocusChanged(bool isFocused) => SetPlaytimeInterrupted(!isFocused);

    private static void SetPlaytimeInterrupted(bool interrupted)
    {
        if (interrupted)
        {
            Service?.RecordPlaytime();
        }
        else
        {
            Service?.ResumePlaytime();
        }
    }

    private void Play()
    {
        var hasBegun = false;
        LogService.Try(() =>
        {
            pendingRewards = Service?.GetState().Rewards;
            hasBegun =
                Service?.Play(new() { OnLoaded = OnBonusLevelLoaded, OnFinished = OnBonusLevelFinished }) == true;
        });
        if (hasBegun)
        {
            StopTimers();
            loadTimeout = Run(WaitForLoadTimeoutAsync);
            playtimeHeartbeat = Run(RunPlaytimeHeartbeatAsync);
            return;
        }

        Log.Warning($"{LogPrefix} Bonus level could not be started; returning to the lobby.");
        pendingRewards = null;
        ReturnToLobby();
    }

    private async Task WaitForLoadTimeoutAsync(CancellationToken token)
    {
        await Frame.Delay(loadTimeoutSeconds, Time.Unscaled, token);
        Log.Warning($"{LogPrefix} Bonus level did not load within {loadTimeoutSeconds}s; closing it.");
        Service?.Close();
    }

    /// <summary>No more than one period is lost if the game dies. While nobody plays there is nothing to count.</summary>
    private async Task RunPlaytimeHeartbeatAsync(CancellationToken token)
    {
        while (true)
        {
            await Frame.Delay(playtimeSaveIntervalSeconds, Time.Unscaled, token);
            if (Object.Stage!.IsInFront)
            {
                Service?.RecordPlaytime();
            }
        }
    }

    private void StopTimers()
    {
        loadTimeout?.Stop();
        playtimeHeartbeat?.Stop();
    }

    private void OnBonusLevelLoaded()
    {
        loadTimeout?.Stop();
        Service?.Show();
        Mixer.Main.Pause(nameof(BonusLevelLauncher));
    }

    /// <summary>Whatever fails here, the lobby comes back.</summary>
    private void OnBonusLevelFinished(BonusLevelPlayResult result)
    {
        StopTimers();
        Mixer.Main.Resume(nameof(BonusLevelLauncher));
        Log.Info($"{LogPrefix} Bonus level finished with '{result}'.");
        showCompletePopupOnReturn = result == BonusLevelPlayResult.Success;
        pendingRewards = showCompletePopupOnReturn ? pendingRewards : null;
        LogService.Try(() => UnseenRewards.Instance.HoldBack(pendingRewards ?? [], () => pendingRewards != null));
        ReturnToLobby();
    }

    /// <summary>The rewards are the player's already; here they are only seen.</summary>
    private GiftPopup? ShowRewards()
    {
        var rewards = pendingRewards;
        pendingRewards = null;
        if (rewards is not { Count: > 0 })
        {
            return null;
        }

        if (PopUpsManager.ShowPopUp(PopUpType.Gift, placement: PopUpPlacement.Overlay) is not GiftPopup gift)
        {
            Log.Warning($"{LogPrefix} Could not show the gift popup for the bonus level reward.");
            return null;
        }

        gift.Initialize([.. rewards], null);
        return gift;
    }
}
