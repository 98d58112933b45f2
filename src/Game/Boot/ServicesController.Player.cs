/*
 * Carries the start from the sign-in to levels, analytics and ads. The first successful sign-in
 * starts the remote settings, and whether these load or fail, the levels and IAPService come next.
 * Alongside, analytics is initialized, then the do-not-sell setting, and finally the ads, which
 * wait for the remote settings. A failed sign-in ends in play without the backend or in a popup.
 * Handlers are removed once a step has reported its result, so a repeated attempt has to subscribe
 * again.
 */
using Skyloom.Joybay.Auth;
using static Vex.Numbers.Numbers;

namespace Vex.Services;

/// <content>Services that start after the sign-in: remote settings and levels, then analytics and ads.</content>
public sealed partial class ServicesController
{
    /// <summary>
    /// Seconds between loading the remote settings and initializing ads, so that the first screen isn't delayed.
    /// </summary>
    private const double AdsStartDelay = 1;

    /// <summary>
    /// Kept so that a later successful sign-in can close it.
    /// </summary>
    private ErrorRestartPopup? errorPopup;

    private void OnSkyloomAuthenticated(User user)
    {
        // A sign-in without an ID is treated as failed, since the services below are given that
        // ID. The handlers stay subscribed here, so a later sign-in is still heard.
        if (string.IsNullOrEmpty(user.UserUid))
        {
            LogService.LogError($"{LOG_TAG} OnSkyloomAuthenticated() called - user is empty");
            OnSkyloomAuthenticatedFailed();
            return;
        }

        // Load the remote settings after the first sign-in only. Later sign-ins only provide the player's ID and the
        // cloud save.
        var isFirst = !HasStartedRemoteConfig;
        if (isFirst)
        {
            InitializeRemoteConfig();
            LogInfo("RemoteConfig initialization started");
        }

        errorPopup?.Close();
        LogInfo($"OnSkyloomAuthenticated() called - IsDeveloper: {user.IsDeveloper}");
        Skyloom.OnAuthenticated -= OnSkyloomAuthenticated;
        Skyloom.OnAuthenticatedFailed -= OnSkyloomAuthenticatedFailed;
        Loaded(LoadedServices.SkyloomAuthenticated);
        LogInfo($"Skyloom authenticated - userid: {user.UserUid}");
        UpdateIsTestUser(user.IsDeveloper);
        // The ID has to be in the settings before analytics is started at the end of this method.
        numbersSettings.UserId = user.UserUid;
        OneSignalService.Instance.SetUserId(user.UserUid);
        LogService.CrashReporter?.SetUserId(user.UserUid);
        LogInfo($"Firebase Crashlytics set user id: {user.UserUid}");
        SendLoginSuccessAnalyticsEvent();
        // Uses the answer from the top of the method, because the remote settings have been
        // started in the meantime.
        if (isFirst)
        {
            InitializeAnalyticsThenAds().Forget();
        }
    }

    private void OnSkyloomAuthenticatedFailed()
    {
        LogService.LogWarning($"{LOG_TAG} Skyloom authentication failed");
        // Takes back the mark of the request, so that a later attempt can make it again.
        started.Remove(nameof(RequestSkyloomAuth));
        // An earlier sign-in has already set the start going, so the player isn't bothered with
        // this failure.
        if (HasStartedRemoteConfig)
        {
            return;
        }

        // Someone who has played before goes on without the backend, unless the sign-in is forced.
        // For the others the network decides: if it is there, the cause lies elsewhere and the
        // error popup appears; if not, the popup appears that tries again when the network
        // returns.
        if (HasPlayed && !Skyloom.IsAuthForced)
        {
            ContinueWithoutBackend().Forget();
        }
        else if (NetworkManager.IsNetworkAvailable)
        {
            errorPopup = PopUpsManager.ShowPopUp<ErrorRestartPopup>();
        }
        else
        {
            ShowNoConnectionPopup();
        }
    }

    private void UpdateIsTestUser(bool isTestUser)
    {
        // A key in the deep link overrides the backend's answer in both directions: it can make a
        // developer an ordinary player, or the reverse.
        if (DeepLinkController.HasKey(DeepLinkController.DebugPanelArgumentKey))
        {
            isTestUser = DeepLinkController.GetDebugPanel();
        }

        LogInfo($"UpdateIsTestUser() called - isTestUser: {isTestUser}");
        _credentials?.IsTestUser = isTestUser;
        IsTestUser = isTestUser;
        if (isTestUser)
        {
            LogInfo("Test user detected - initializing debug service");
            DebugService.Instance.Initialize();
        }

        numbersSettings.IsTestUser = isTestUser;
        SendUserProperty(UserPropertyKeys.IsTestUser, isTestUser);
        // Both logs follow one rule: they are on for test users, and for others only if logging
        // was requested.
        Log.Enabled = LogService.Enabled = isTestUser || isLogRequested;
        LogInfo("Test user status updated");
    }

    private void InitializeRemoteConfig()
    {
        LogCall();
        var settings = RemoteConfigController.Instance;
        started.Add(settings);
        // Subscribed before the loading starts, so that a result that comes at once isn't missed.
        settings.OnInitialized += OnRemoteConfigInitialized;
        settings.OnFailedToInitialize += OnRemoteConfigFailedToInitialize;
        settings.InitializeAsync(Skyloom).Forget();
        LogInfo("RemoteConfig initialization started");
    }

    private void OnRemoteConfigInitialized()
    {
        LogCall();
        UnsubscribeFromRemoteConfig();
        // Releases the ads and the bonus levels, which wait for this flag.
        Loaded(LoadedServices.RemoteConfigs);
        LogInfo("RemoteConfig initialized successfully");
        SendRemoteConfigLoadedAnalyticsEvent();
        UpdateExperimentUserProperty();
        InitializeLevelsRepository();
        InitializeIAPService();
    }

    /// <summary>Continues with the local settings.</summary>
    private void OnRemoteConfigFailedToInitialize()
    {
        UnsubscribeFromRemoteConfig();
        // The flag means that the loading has ended, not that it succeeded. If it were missing
        // here, the ads and the bonus levels would go on waiting.
        Loaded(LoadedServices.RemoteConfigs);
        LogService.LogWarning($"{LOG_TAG} RemoteConfig failed to initialize");
        InitializeLevelsRepository();
        InitializeIAPService();
    }

    private static void InitializeIAPService()
    {
        LogCall();
        IAPService.Instance.Initialize();
        LogInfo("IAPService initialized");
    }

    /// <summary>
    /// Runs again for each retry. The handlers added here are removed by either result, so they
    /// don't pile up over several attempts.
    /// </summary>
    private void InitializeLevelsRepository()
    {
        Log.Info("--------------------------------");
        LogInfo($"persistentDataPath: {Files.DataFolder}");
        Log.Info($"{LOG_TAG} InitializeLevelsRepository() called{Clock.Real}");
        LocallyService.UpdateAvailableLanguages();
        var levels = LevelsRepositoryService.Instance;
        levels.OnInitialized += OnLevelsRepositoryInitialized;
        levels.OnFailedToInitialize += OnLevelsRepositoryFailedToInitialize;
        try
        {
            levels.Initialize();
            Log.Info($"{LOG_TAG} LevelsRepository initialized{Clock.Real}");
        }
        catch (Exception exception)
        {
            // An exception is handled like a reported failure and leads to the same popup and
            // retry.
            LogService.LogError($"{LOG_TAG} InitializeLevelsRepository() failed: {exception.WithStackTrace()}");
            OnLevelsRepositoryFailedToInitialize();
        }
    }

    private void OnLevelsRepositoryInitialized()
    {
        UnsubscribeFromLevelsRepository();
        LogInfo("LevelsRepository initialized");
        Loaded(LoadedServices.RemoteLevels);
        UpdateHasNewLevelsConfigurationProperty().Forget();
        // Lost data is announced only now, when the levels are loaded.
        if (PlayerSave.Instance.HasLocalDataLoss)
        {
            EventManager.Instance.Notify(new SaveDamagedEvent());
        }
    }

    private void OnLevelsRepositoryFailedToInitialize()
    {
        UnsubscribeFromLevelsRepository();
        LogService.LogWarning($"{LOG_TAG} LevelsRepository failed to initialize");
        RetryLevels().Forget();
    }

    /// <summary>
    /// Waits until the popup is closed, then starts over. Another failure leads back here, so this
    /// repeats until the levels can be loaded.
    /// </summary>
    private async Task RetryLevels()
    {
        await PopUpsManager
            .ShowInfoPopUp(LocallyKeys.SOMETHING_WRONG, LexoraKeys.LEVELS_UNREADABLE, LocallyKeys.TRY_AGAIN)!
            .Finished;
        InitializeLevelsRepository();
    }

    private async Task InitializeAnalyticsThenAds()
    {
        Log.Info($"{CONSENT_LOG_TAG} ---- PHASE 2 START ---- waiting for Amplitude before InitializeDoNotSell()");
        InitializeNumbersService();
        var consent = UCConsentService.Instance;
        // Once the token is cancelled, neither the do-not-sell setting nor the ads are started.
        if (consent.Token.IsCancellationRequested)
        {
            Log.Info($"{CONSENT_LOG_TAG} PHASE 2 cancelled while waiting for Amplitude");
            return;
        }

        // Comes before the ads, which are handed the do-not-sell value.
        consent.InitializeDoNotSell();
        await InitializeAdvertisingServices();
    }

    private void InitializeNumbersService()
    {
        LogCall();
        // Subscribed first, because the event may be raised before Initialize returns.
        numbersInitializer!.OnInitialized += OnNumbersServiceInitialized;
        numbersInitializer.Initialize();
        LogInfo("NumbersService initialization started");
    }

    private void OnNumbersServiceInitialized()
    {
        LogCall();
        numbersInitializer!.OnInitialized -= OnNumbersServiceInitialized;
        LogInfo("NumbersService initialized");
        AnalyticsController.Instance.SendAppInstanceId();
    }

    private async Task InitializeAdvertisingServices()
    {
        // The sign-in only begins loading the remote settings, so their end has to be awaited. A
        // failed load sets the flag as well.
        await Until(() => LoadedServices.HasFlag(LoadedServices.RemoteConfigs));
        await Delay(AdsStartDelay);
        // Read after both waits, so that the ads get the values as they stand at that moment.
        var hasConsent = UCConsentService.Instance.HasUserConsentRaw;
        var doNotSell = UCConsentService.Instance.DoNotSellRaw;
        Log.Info(
            $"{CONSENT_LOG_TAG} ---- HANDOFF TO ADS ---- hasConsent: {UCConsentService.FormatFlag(hasConsent)}, doNotSell: {UCConsentService.FormatFlag(doNotSell)}"
        );
        AdService.Instance.Initialize(hasConsent, doNotSell);
        LogInfo($"Advertising services initialized - loaded services: {LoadedServices}");
    }
}
