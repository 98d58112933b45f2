/*
 * Brings the start back on its way when there is no connection. The popup for a missing connection
 * offers two ways to another TryInitialize: the network returns, or the player presses retry,
 * which shows a loading popup and waits for a delay. Both ways share the popup fields and the
 * retry tween, and the returning network stops a pending delay. UnsubscribeFromEvents takes the
 * handlers off again when the game closes.
 */
namespace Vex.Services;

/// <content>Shows popups if there is no network connection, and retries the start of the services.</content>
public sealed partial class ServicesController
{
    private NoConnectionPopup? noConnectionPopup;
    private LoadingPopup? loadingPopup;
    /// <summary>
    /// The pending delayed attempt. Scheduling a new one, a restored network and the closing of the
    /// game all kill it.
    /// </summary>
    private Tween? _retryTween;

    private void ShowNoConnectionPopup()
    {
        // Removing the handler first keeps it subscribed only once when the popup is shown again.
        // Otherwise one change of the network would start two attempts.
        NetworkManager.OnNetworkChanged -= OnNetworkChanged;
        NetworkManager.OnNetworkChanged += OnNetworkChanged;
        noConnectionPopup = PopUpsManager.ShowPopUp<NoConnectionPopup>();
        noConnectionPopup?.OnRetryButtonClicked = OnRetryButtonClicked;
    }

    private void OnNetworkChanged(bool isNetworkAvailable)
    {
        LogInfo($"OnNetworkChanged() called - isNetworkAvailable: {isNetworkAvailable}");
        if (isNetworkAvailable)
        {
            // Works once per popup: news of a lost network leaves the handler in place, the first
            // return removes it.
            NetworkManager.OnNetworkChanged -= OnNetworkChanged;
            HandleNetworkRestored().Forget();
        }
    }

    private async Task HandleNetworkRestored()
    {
        LogCall();
        // Stopped before the waiting below, during which the delay could otherwise run out and
        // start an attempt of its own.
        _retryTween?.Kill();

        // Wait until the popups are closed. The next attempt may fail immediately and show them again.
        foreach (var popUp in (PopUp?[])[noConnectionPopup, loadingPopup])
        {
            // The fields keep their popups after these are closed, so a popup that is missing or
            // no longer active is passed over.
            if (popUp is { IsActiveAndEnabled: true })
            {
                popUp.Close();
                await popUp.Finished;
            }
        }

        TryInitialize();
        LogService.Log($"{LOG_TAG} Network restored, reinitializing");
    }

    /// <summary>
    /// Retries the initialization of the backend if the game has started without it. Failed sign-ins are retried by the
    /// backend service itself.
    /// </summary>
    private void OnFocusOrNetworkChanged(bool isBack)
    {
        // Serves both focus and network, where true means that it has come back. While the game is
        // still loading, nothing is done here.
        if (isBack && SplashScreenManager.LoadingComplete)
        {
            InitializeSkyloom();
        }
    }

    private void OnRetryButtonClicked()
    {
        LogCall();
        // Cleared at the first press, so that further presses can't open a second loading popup or
        // restart the delay.
        noConnectionPopup?.OnRetryButtonClicked = null;
        ShowLoadingPopup();
        ScheduleRetry();
        LogInfo("Retry process initiated");
    }

    private void ShowLoadingPopup()
    {
        LogCall();
        loadingPopup = PopUpsManager.ShowPopUp<LoadingPopup>();
        loadingPopup?.Initialize(autoClose: false, 0);
        LogInfo("Loading popup displayed");
    }

    private void ScheduleRetry()
    {
        var delay = ConfigController.Instance.GetConfig<GameplaySettings>().totalSecondToWaitBeforeRetry;
        LogInfo($"ScheduleRetry() called - delay: {delay}s");
        // Keeps at most one attempt pending, with the delay counted from the latest call.
        _retryTween?.Kill();
        _retryTween = Tween.Delay(delay, Retry, this);
    }

    private void Retry()
    {
        LogInfo("Retry timer completed");
        loadingPopup?.ClosePopup();
        TryInitialize();
    }

    /// <summary>
    /// Removing a handler that isn't subscribed has no effect, so this works however far the start
    /// has come.
    /// </summary>
    private void UnsubscribeFromEvents()
    {
        LogInfo("Closing the game");
        LogCall();
        NetworkManager.OnNetworkChanged -= OnNetworkChanged;
        NetworkManager.OnNetworkChanged -= OnFocusOrNetworkChanged;
        Object.Stage?.FocusChanged -= OnFocusOrNetworkChanged;
        UnsubscribeFromSkyloom();
        LogInfo("Skyloom events unsubscribed");
        UnsubscribeFromRemoteConfig();
        UnsubscribeFromLevelsRepository();
        LogInfo("RemoteConfig events unsubscribed");
        SaveService.Instance.OnInitialized -= OnLocalSaveInitialized;
        SaveService.Instance.OnFailedToInitialize -= OnSaveFailedToInitialize;
        SaveService.Instance.OnCloudInitialized -= OnCloudSaveInitialized;
        LogInfo("SaveService events unsubscribed");
        OneSignalService.Instance.OnInitialized -= OnOneSignalInitialized;
        LogInfo("OneSignal events unsubscribed");
        UnsubscribeFromConsent();
        LogInfo("Consent events unsubscribed");
        if (noConnectionPopup != null)
        {
            noConnectionPopup.OnRetryButtonClicked = null;
            LogInfo("NoConnectionPopup events unsubscribed");
        }

        LogInfo("All events unsubscribed successfully");
        // A delay still running would otherwise call TryInitialize after the handlers are gone.
        _retryTween?.Kill();
        LogInfo("Closed the services");
    }

    private void UnsubscribeFromSkyloom()
    {
        Skyloom.OnInitialized -= OnSkyloomInitialized;
        Skyloom.OnFailedToInitializeWithCode -= OnSkyloomFailedToInitialize;
        Skyloom.OnAuthenticated -= OnSkyloomAuthenticated;
        Skyloom.OnAuthenticatedFailed -= OnSkyloomAuthenticatedFailed;
    }

    private void UnsubscribeFromConsent()
    {
        UCConsentService.Instance.OnInitialized -= OnConsentInitialized;
        UCConsentService.Instance.OnFailedToInitialize -= OnConsentFailedToInitialize;
    }

    private void UnsubscribeFromRemoteConfig()
    {
        RemoteConfigController.Instance.OnInitialized -= OnRemoteConfigInitialized;
        RemoteConfigController.Instance.OnFailedToInitialize -= OnRemoteConfigFailedToInitialize;
    }

    private void UnsubscribeFromLevelsRepository()
    {
        LevelsRepositoryService.Instance.OnInitialized -= OnLevelsRepositoryInitialized;
        LevelsRepositoryService.Instance.OnFailedToInitialize -= OnLevelsRepositoryFailedToInitialize;
    }
}
