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
        Tell($"OnNetworkChanged() called - isNetworkAvailable: {isNetworkAvailable}");
        if (isNetworkAvailable)
        {
            NetworkManager.OnNetworkChanged -= OnNetworkChanged;
            HandleNetworkRestored().Forget();
        }
    }

    private async Task HandleNetworkRestored()
    {
        TellCall();
        _retryTween?.Kill();

        // The next attempt may fail at once, and a popup that is still leaving can't come back.
        foreach (var popUp in (PopUp?[])[noConnectionPopup, loadingPopup])
        {
            if (popUp is { IsAwake: true })
            {
                popUp.Close();
                await popUp.Finished;
            }
        }

        TryInitialize();
        LogService.Log($"{LOG_TAG} Network restored, reinitializing");
    }

    /// <summary>Whoever plays without the backend is signed in when it can be had again. What came of a sign-in, the service itself looks after.</summary>
    private void OnReturned(bool isBack)
    {
        if (isBack && SplashScreenManager.LoadingComplete)
        {
            InitializeSkyloom();
        }
    }

    private void OnRetryButtonClicked()
    {
        TellCall();
        noConnectionPopup?.OnRetryButtonClicked = null;
        ShowLoadingPopup();
        ScheduleRetry();
        Tell("Retry process initiated");
    }

    private void ShowLoadingPopup()
    {
        TellCall();
        loadingPopup = PopUpsManager.ShowPopUp<LoadingPopup>();
        loadingPopup?.Initialize(autoClose: false, 0);
        Tell("Loading popup displayed");
    }

    private void ScheduleRetry()
    {
        var delay = ConfigController.Instance.GetConfig<GameplaySettings>().totalSecondToWaitBeforeRetry;
        Tell($"ScheduleRetry() called - delay: {delay}s");
        _retryTween?.Kill();
        _retryTween = Tween.Delay(delay, Retry, this);
    }

    private void Retry()
    {
        Tell("Retry timer completed");
        loadingPopup?.ClosePopup();
        TryInitialize();
    }

    private void UnsubscribeFromEvents()
    {
        Tell("The game closes");
        TellCall();
        NetworkManager.OnNetworkChanged -= OnNetworkChanged;
        NetworkManager.OnNetworkChanged -= OnReturned;
        Object.Stage?.FocusChanged -= OnReturned;
        UnsubscribeFromSkyloom();
        Tell("Skyloom events unsubscribed");
        UnsubscribeFromRemoteConfig();
        UnsubscribeFromLevelsRepository();
        Tell("RemoteConfig events unsubscribed");
        SaveService.Instance.OnInitialized -= OnLocalSaveInitialized;
        SaveService.Instance.OnFailedToInitialize -= OnSaveFailedToInitialize;
        SaveService.Instance.OnCloudInitialized -= OnCloudSaveInitialized;
        Tell("SaveService events unsubscribed");
        OneSignalService.Instance.OnInitialized -= OnOneSignalInitialized;
        Tell("OneSignal events unsubscribed");
        UnsubscribeFromConsent();
        Tell("Consent events unsubscribed");
        if (noConnectionPopup != null)
        {
            noConnectionPopup.OnRetryButtonClicked = null;
            Tell("NoConnectionPopup events unsubscribed");
        }

        Tell("All events unsubscribed successfully");
        _retryTween?.Kill();
        Tell("The services are left");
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
