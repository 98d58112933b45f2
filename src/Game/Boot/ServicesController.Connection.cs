namespace Vex.Services;

/// <content>What the player is told without a way to the network, and how the start goes on from there.</content>
public sealed partial class ServicesController
{
    private NoConnectionPopup? noConnectionPopup;
    private LoadingPopup? loadingPopup;
    private Tween? _retryTween;

    private void ShowNoConnectionPopup()
    {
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
            NetworkManager.OnNetworkChanged -= OnNetworkChanged;
            HandleNetworkRestored().Forget();
        }
    }

    private async Task HandleNetworkRestored()
    {
        LogCall();
        _retryTween?.Kill();

        // The next attempt may fail at once, and a popup that is still leaving can't come back.
        foreach (var popUp in (PopUp?[])[noConnectionPopup, loadingPopup])
        {
            if (popUp is { IsActiveAndEnabled: true })
            {
                popUp.Close();
                await popUp.Finished;
            }
        }

        TryInitialize();
        LogService.Log($"{LOG_TAG} Network restored, reinitializing");
    }

    /// <summary>Whoever plays without the backend is signed in when it can be had again. What came of a sign-in, the service itself looks after.</summary>
    private void OnFocusOrNetworkChanged(bool isBack)
    {
        if (isBack && SplashScreenManager.LoadingComplete)
        {
            InitializeSkyloom();
        }
    }

    private void OnRetryButtonClicked()
    {
        LogCall();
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
        _retryTween?.Kill();
        _retryTween = Tween.Delay(delay, Retry, this);
    }

    private void Retry()
    {
        LogInfo("Retry timer completed");
        loadingPopup?.ClosePopup();
        TryInitialize();
    }

    private void UnsubscribeFromEvents()
    {
        LogInfo("The game closes");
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
        _retryTween?.Kill();
        LogInfo("The services are left");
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
