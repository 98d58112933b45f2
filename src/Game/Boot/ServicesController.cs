using System.Runtime.CompilerServices;
using Skyloom.Privacy;

namespace Vex.Services;

/// <summary>
/// Starts the services of the game, each as soon as the services that it depends on are loaded. The splash screen waits
/// for <see cref="LoadedServices"/>.
/// </summary>
public sealed partial class ServicesController : SceneSingleton<ServicesController>
{
    private const string LOG_TAG = "[ServicesController]";
    private const string CONSENT_LOG_TAG = UCConsentService.CONSENT_LOG_TAG;
    private const string FirstLaunchKey = "is_first_launch";

    /// <summary>
    /// Max duration of the start, in seconds. After that, the game starts with the services that are loaded.
    /// </summary>
    private const double MaxStartupTime = 12;

    /// <summary>
    /// Whether the log was enabled on the command line. If so, it stays enabled, even if the player isn't a tester.
    /// </summary>
    private readonly bool isLogRequested = Log.Enabled;

    /// <summary>
    /// Services that are running or loaded. A service that fails is removed, so that the next attempt starts it again.
    /// </summary>
    private readonly HashSet<object> started = [];

    private readonly TaskCompletionSource readiness = new();
    private readonly TaskCompletionSource startupTimedOut = new();

    /// <summary>Raised each time a service has been loaded.</summary>
    public event Action? OnServiceLoaded;

    /// <summary>Set in the boot scene. If null, no services are started, for example in tools and tests.</summary>
    public NumberService? numbersInitializer { get; init; }

    public LoadedServices LoadedServices { get; private set; }

    /// <summary>Whether the player is a developer or tester.</summary>
    public bool IsTestUser { get; set; }

    public DateTime AppLaunchInitiatedTimestampUtc { get; private set; } = Clock.UtcNow;

    /// <summary>Whether the player has never reached the first level on this device.</summary>
    public static bool IsFirstLaunch
    {
        get => KeyValueStore.Current.GetBool(FirstLaunchKey, fallback: true);
        set
        {
            KeyValueStore.Current.Set(FirstLaunchKey, value);
            KeyValueStore.Current.Flush();
        }
    }

    /// <summary>Whether there is local progress. The game then starts even without network and backend.</summary>
    public static bool HasPlayed => !IsFirstLaunch;

    /// <summary>Completes when the start takes too long. Never completes once the game has started.</summary>
    private Task WhenStartupTimedOut =>
        SplashScreenManager.LoadingComplete ? new TaskCompletionSource().Task : startupTimedOut.Task;

    private static SkyloomService Skyloom => SkyloomService.Instance;

    /// <summary>
    /// Whether the remote settings have been requested. This happens once per run, even if another player signs in
    /// later.
    /// </summary>
    private bool HasStartedRemoteConfig => started.Contains(RemoteConfigController.Instance);

    private bool HasConsentResult =>
        (LoadedServices & (LoadedServices.Usercentrics | LoadedServices.UsercentricsFailed)) != 0;

    private NumbersSettings numbersSettings => numbersInitializer!.numbersSettings;

    private CredentialsConfigs? _credentials =>
        field ??= ConfigController.Instance.GetCredentialsConfig<CredentialsConfigs>();

    protected override void OnCreated()
    {
        base.OnCreated();
        if (Instance != this || numbersInitializer == null)
        {
            return;
        }

        LogService.Instance.Initialize();
        LogInfo("Starting the game");
        SetupInitialDebugMode();
        NetworkManager.Initialize();
        LogInfo("NetworkManager initialized");
    }

    protected override void OnStarted()
    {
        if (numbersInitializer != null)
        {
            Object.Stage!.FocusChanged += OnFocusOrNetworkChanged;
            NetworkManager.OnNetworkChanged += OnFocusOrNetworkChanged;
            StartGame().Forget();
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (numbersInitializer != null)
        {
            UnsubscribeFromEvents();
        }
    }

    private static void LogInfo(string line) => Log.Info($"{LOG_TAG} {line}");

    private static void LogCall([CallerMemberName] string step = "") => LogInfo($"{step}() called");

    private void SetupInitialDebugMode()
    {
        var isDebugMode = DeepLinkController.GetDebugPanel();
        Log.Enabled = isLogRequested || isDebugMode;
        Log.Info($"{LOG_TAG} {CONSENT_LOG_TAG} SetupInitialDebugMode() called - debugMode: {isDebugMode}");
    }

    private async Task StartGame()
    {
        // Render the first frame before loading anything.
        await Frame.End(Destruction);
        LogInfo("Starting the services");
        SkyloomRemoteConfigs.Instance.WhenStartupTimedOut = () => WhenStartupTimedOut;
        ConfigureCredentials();
        numbersInitializer!.SetupNumbers();

        // Load the texts first, so that errors can be shown in the player's language.
        LocallyService.Instance.Initialize();
        TryInitialize();
        LogInfo("Started the first services");

        // After a timeout, start without the backend, unless a developer simulates a failed sign-in to see its effects.
        if (
            !await new StartupTimeout(MaxStartupTime).Within(readiness.Task, Destruction)
            && (HasStartedRemoteConfig || !Skyloom.IsAuthForced)
        )
        {
            LogService.LogWarning($"{LOG_TAG} The services take too long. Starting with those that are loaded");
            startupTimedOut.SetResult();
            await ContinueWithoutBackend();
        }
    }

    private void ConfigureCredentials()
    {
        LogCall();
        LogCall("ConfigureAppsFlyer");
        numbersSettings.AppsFlyerData = new(_credentials?.AppsFlyer.devKey ?? "", _credentials?.AppsFlyer.appId ?? "");
        LogCall("ConfigureUsercentrics");
        LogInfo($"Usercentrics configured - RulesetID: {_credentials?.UserCentric.RulesetId}");
        LogInfo("Usercentrics configured - SettingsID: ");
        LogCall("ConfigureAmplitude");
        numbersSettings.AmplitudeApiKey = _credentials?.Amplitude.ApiKey ?? "";
        LogInfo("All credentials configured");
    }

    private void TryInitialize()
    {
        LogCall();
        if (NetworkManager.IsNetworkAvailable || HasPlayed)
        {
            Initialize();
        }
        else
        {
            ShowNoConnectionPopup();
            LogService.LogWarning($"{LOG_TAG} No network available, showing no connection popup");
        }

        LogInfo("TryInitialize() completed");
    }

    private void Initialize()
    {
        LogCall();
        NetworkManager.OnNetworkChanged -= OnNetworkChanged;
        InitializeSaveService();
        InitializeSkyloom();
        InitializeBonusLevelsConfigAsync().Forget();
        InitializeConsent();
        RequestSkyloomAuth();
        LogInfo("Initialize() completed");
    }

    private void InitializeSaveService()
    {
        var saves = SaveService.Instance;
        if (!started.Add(saves))
        {
            return;
        }

        LogCall();
        saves.OnInitialized += OnLocalSaveInitialized;
        saves.OnFailedToInitialize += OnSaveFailedToInitialize;
        saves.OnCloudInitialized += OnCloudSaveInitialized;
        saves.IsPlayerBusy = static () => PopUpsManager.PopUpOpen;
        saves.Initialize();
        LogInfo("SaveService initialization started");
    }

    private void OnLocalSaveInitialized()
    {
        LogCall();
        SaveService.Instance.OnInitialized -= OnLocalSaveInitialized;
        Loaded(LoadedServices.LocalSave);
        LogInfo("Local save initialized successfully");
        SendAppLaunchInitiatedAnalyticsEvent();
    }

    /// <summary>Asks the player to restart the game, because their progress can't be saved.</summary>
    private static void OnSaveFailedToInitialize() => PopUpsManager.ShowPopUp<ErrorRestartPopup>();

    /// <summary>Called when the cloud save has been loaded, or the game continues without it.</summary>
    private void OnCloudSaveInitialized()
    {
        LogCall();
        SaveService.Instance.OnCloudInitialized -= OnCloudSaveInitialized;
        Loaded(LoadedServices.CloudSave);
        LogInfo("Cloud save initialized successfully");

        // Keep the previous segment if the backend hasn't responded.
        if (Skyloom.LinkedConfigs != null)
        {
            UpdatePlayerSegment(Skyloom.SegmentName);
        }

        UpdateGameStatistics();
    }

    private void InitializeSkyloom()
    {
        if (!started.Add(Skyloom))
        {
            return;
        }

        LogCall();
        SubscribeToSkyloomEvents();
        Skyloom.Initialize();
        LogInfo("Skyloom initialization started");
    }

    private void SubscribeToSkyloomEvents()
    {
        LogCall();
        UnsubscribeFromSkyloom();
        Skyloom.OnInitialized += OnSkyloomInitialized;
        Skyloom.OnFailedToInitializeWithCode += OnSkyloomFailedToInitialize;
        Skyloom.OnAuthenticated += OnSkyloomAuthenticated;
        Skyloom.OnAuthenticatedFailed += OnSkyloomAuthenticatedFailed;
        LogInfo("Skyloom events subscribed");
    }

    private void OnSkyloomInitialized()
    {
        LogInfo("OnSkyloomInitialized() called and requesting permission");
        Loaded(LoadedServices.SkyloomInitialized);
        LogInfo("Skyloom initialized");
        Skyloom.RequestPermission(OnAttPermissionUpdated);
    }

    private void OnSkyloomFailedToInitialize(int code)
    {
        LogService.LogError($"{LOG_TAG} Skyloom failed to initialize with code: {code}");
        started.Remove(Skyloom);
        if (HasStartedRemoteConfig)
        {
            return;
        }

        AnalyticsHelpers.Send<ErrorMessageSentAnalyticsEvent, ErrorMessageSentEventData>(() =>
            new("Skyloom failed to initialize", code, "skyloom")
        );
        if (PopUpsManager.IsOpen<ConsentPopup>())
        {
            RetryAfterConsent().Forget();
        }
        else if (Skyloom.HasInitializationTimedOut || HasPlayed)
        {
            ContinueWithoutBackend().Forget();
        }
        else
        {
            ShowNoConnectionPopup();
        }
    }

    /// <summary>Retries the start once the player has answered the consent popup.</summary>
    private async Task RetryAfterConsent()
    {
        await Until(static () => !PopUpsManager.IsOpen<ConsentPopup>());
        TryInitialize();
    }

    /// <summary>
    /// Starts without the backend if it doesn't respond. Time, progress and settings come from the device. Changes are
    /// uploaded after a later sign-in.
    /// </summary>
    private async Task ContinueWithoutBackend()
    {
        await Until(() => HasConsentResult);
        StartTimer();
        if (!LoadedServices.HasFlag(LoadedServices.CloudSave))
        {
            OnCloudSaveInitialized();
        }

        if (!HasStartedRemoteConfig)
        {
            numbersSettings.UserId = PlayerSave.Instance.UserId;
            InitializeRemoteConfig();
            await InitializeAnalyticsThenAds();
        }
    }

    private void StartTimer()
    {
        if (!started.Add(TimerService.Instance))
        {
            return;
        }

        TimerService.Instance.OnInitialized += OnTimerServiceInitialized;
        TimerService.Instance.Initialize();
        LogInfo("Timer service initialized");
    }

    private void OnAttPermissionUpdated(TrackingAuthorization authorization)
    {
        LogInfo($"OnAttPermissionUpdated() called - authorization: {authorization}");
        StartTimer();
        RequestSkyloomAuth();
    }

    private void OnTimerServiceInitialized()
    {
        LogCall();
        TimerService.Instance.OnInitialized -= OnTimerServiceInitialized;
        Loaded(LoadedServices.Timer);
        UpdateGameStatistics();
    }

    private void InitializeConsent()
    {
        var consent = UCConsentService.Instance;
        if (started.Add(consent))
        {
            consent.OnInitialized += OnConsentInitialized;
            consent.OnFailedToInitialize += OnConsentFailedToInitialize;
            consent.Initialize();
        }
    }

    private void OnConsentInitialized() => OnConsentCompleted(succeeded: true);

    private void OnConsentFailedToInitialize()
    {
        started.Remove(UCConsentService.Instance);
        OnConsentCompleted(succeeded: false);
    }

    private void OnConsentCompleted(bool succeeded)
    {
        UnsubscribeFromConsent();
        Loaded(succeeded ? LoadedServices.Usercentrics : LoadedServices.UsercentricsFailed);
        Log.Info($"{CONSENT_LOG_TAG}   LoadedServices now: {LoadedServices}");
        UpdateServices();
    }

    private void UpdateServices()
    {
        SendConsentGivenAnalyticsEvent();
        LogCall();
        InitializeServices();
        LogInfo("Services initialized");
        RequestSkyloomAuth();
    }

    private void InitializeServices()
    {
        LogCall();
        SendExperimentProperties();
        foreach (var service in (IService[])[FacebookService.Instance, HapticsManager.Instance, GPGSService.Instance])
        {
            if (started.Add(service))
            {
                service.Initialize();
            }
        }

        InitializeNotificationServices();
        LogInfo("InitializeServices() completed");
    }

    private void InitializeNotificationServices()
    {
        var notifications = OneSignalService.Instance;
        if (!started.Add(notifications))
        {
            return;
        }

        LogCall();
        notifications.OnInitialized += OnOneSignalInitialized;
        notifications.Initialize();
        LogInfo("Notification services initialization started");
    }

    private void OnOneSignalInitialized()
    {
        LogCall();
        OneSignalService.Instance.OnInitialized -= OnOneSignalInitialized;
    }

    /// <summary>
    /// Signs the player in once the backend is initialized and the player's consent is known or couldn't be determined.
    /// </summary>
    private void RequestSkyloomAuth()
    {
        LogInfo($"RequestSkyloomAuth() called - LoadedServices: {LoadedServices}");
        var canSignIn =
            LoadedServices.HasFlag(LoadedServices.SkyloomInitialized)
            && HasConsentResult
            && !LoadedServices.HasFlag(LoadedServices.SkyloomAuthenticated);
        if (canSignIn && started.Add(nameof(RequestSkyloomAuth)))
        {
            LogInfo("Skyloom auth started");
            Skyloom.Auth();
        }
    }

    private void Loaded(LoadedServices services)
    {
        LoadedServices |= services;
        if (LoadedServices.HasFlag(SplashScreenManager.RequiredServices()))
        {
            readiness.TrySetResult();
        }

        OnServiceLoaded?.Invoke();
    }
}
