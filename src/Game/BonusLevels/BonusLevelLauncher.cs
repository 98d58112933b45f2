namespace Lexora.BonusLevels.Services;

/// <summary>Opens a bonus level from the lobby, returns to the lobby afterwards, and shows the rewards.</summary>
public sealed class BonusLevelLauncher
    : SceneSingleton<BonusLevelLauncher>,
        IEventObserver<BonusLevelRequestedEvent>,
        IEventObserver<ScreenTransitionCompletedEvent>
{
    private const string LogPrefix = "[BonusLevelLauncher]";

    /// <summary>Seconds in which the lobby's music fades out when the level appears, and in again afterwards.</summary>
    private const double MusicFadeTime = 1;

    private Routine? loadTimeout;
    private Routine? playtimeHeartbeat;
    private bool showCompletePopupOnReturn;
    private bool hasLoaded;

    /// <summary>
    /// Whether to tell the player in the lobby that the level couldn't be loaded or has stopped responding.
    /// </summary>
    private bool showLoadErrorOnReturn;
    private IReadOnlyList<Reward>? pendingRewards;

    private readonly SceneObject loadError = ToastMessage.Build(
        Box.Sized(760, 120, Anchor.Bottom, 0, 40),
        LexoraKeys.BONUS_LEVEL_UNAVAILABLE
    );

    public float loadTimeoutSeconds { get; init; } = 10;

    public float playtimeSaveIntervalSeconds { get; init; } = 5;

    private static IBonusLevelService? Service => ServicesController.Instance.BonusLevelService;

    public static SceneObject Build()
    {
        var launcher = new BonusLevelLauncher();
        return new("Bonus level launcher") { Box.Canvas(), new BannerAdsSafeArea(), launcher, launcher.loadError };
    }

    public void OnNotify(BonusLevelRequestedEvent requested)
    {
        // Start the page's process during the screen transition.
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

    /// <summary>
    /// After a win, shows the popup that congratulates the player, then the rewards. If the level has failed, shows a
    /// short message, but no popup. Called in the lobby.
    /// </summary>
    public async Task ShowResult(CancellationToken token)
    {
        if (showLoadErrorOnReturn)
        {
            showLoadErrorOnReturn = false;
            loadError.Get<ToastMessage>()!.Show();
        }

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
        var stage = Object.Stage!;
        Subscribe(SetPlaytimeInterrupted, on => stage.PauseChanged += on, off => stage.PauseChanged -= off);
        Subscribe(OnFocusChanged, on => stage.FocusChanged += on, off => stage.FocusChanged -= off);
        Subscribe(OnQuitting, on => stage.Quitting += on, off => stage.Quitting -= off);
    }

    protected override void OnDisabled()
    {
        StopTimers();

        // Resume the game's sounds here, too, because OnBonusLevelFinished can't do this if the scene ends during a
        // level.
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
        var hasStarted = false;
        hasLoaded = false;
        showLoadErrorOnReturn = false;
        LogService.Try(() =>
        {
            pendingRewards = Service?.GetState().Rewards;
            hasStarted =
                Service?.Play(
                    new()
                    {
                        OnLoaded = OnBonusLevelLoaded,
                        OnLoadFailed = _ => showLoadErrorOnReturn = true,
                        OnFinished = OnBonusLevelFinished,
                    }
                ) == true;
        });
        if (hasStarted)
        {
            StopTimers();
            loadTimeout = Run(WaitForLoadTimeoutAsync);
            playtimeHeartbeat = Run(RunPlaytimeHeartbeatAsync);
            return;
        }

        Log.Warning($"{LogPrefix} Bonus level could not be started; returning to the lobby.");
        pendingRewards = null;
        showLoadErrorOnReturn = true;
        ReturnToLobby();
    }

    private async Task WaitForLoadTimeoutAsync(CancellationToken token)
    {
        await Frame.Delay(loadTimeoutSeconds, Time.Unscaled, token);
        Log.Warning($"{LogPrefix} Bonus level did not load within {loadTimeoutSeconds}s; closing it.");
        showLoadErrorOnReturn = true;
        Service?.Close();
    }

    /// <summary>Saves the playtime regularly in case the game crashes. Time in the background doesn't count.</summary>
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
        hasLoaded = true;
        loadTimeout?.Stop();
        Service?.Show();
        Mixer.Main.Pause(nameof(BonusLevelLauncher), MusicFadeTime);
    }

    /// <summary>Returns to the lobby, even if an error occurs.</summary>
    private void OnBonusLevelFinished(BonusLevelPlayResult result)
    {
        StopTimers();
        Mixer.Main.Resume(nameof(BonusLevelLauncher), MusicFadeTime);
        Log.Info($"{LogPrefix} Bonus level finished with '{result}'.");
        showCompletePopupOnReturn = result == BonusLevelPlayResult.Success;
        showLoadErrorOnReturn |= result == BonusLevelPlayResult.Fail && !hasLoaded;
        pendingRewards = showCompletePopupOnReturn ? pendingRewards : null;
        LogService.Try(() => UnseenRewards.Instance.HoldBack(pendingRewards ?? [], () => pendingRewards != null));
        ReturnToLobby();
    }

    /// <summary>Shows the rewards, which have already been granted. Returns null if there are none.</summary>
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
