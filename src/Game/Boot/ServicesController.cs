using System.Runtime.CompilerServices;
using Skyloom.Privacy;

namespace Vex.Services;

/// <summary>
/// Starts the game: every service as soon as those have come that it needs. <see cref="LoadedServices"/> tells how far it is, and
/// the splash waits for it.
/// </summary>
public sealed partial class ServicesController : SceneSingleton<ServicesController>
{
    private const string LOG_TAG = "[ServicesController]";
    private const string CONSENT_LOG_TAG = UCConsentService.CONSENT_LOG_TAG;
    private const string FirstLaunchKey = "is_first_launch";

    /// <summary>Seconds that the player waits for all services together.</summary>
    private const double MaxStartupTime = 12;

    /// <summary>Who has asked for the log gets it, whoever plays.</summary>
    private readonly bool isLogRequested = Log.Enabled;

    /// <summary>What runs or is ready. What fails leaves it, and the next attempt starts it again.</summary>
    private readonly HashSet<object> started = [];

    private readonly TaskCompletionSource readiness = new();
    private readonly TaskCompletionSource startupTimedOut = new();

    /// <summary>Raised whenever one more service is there.</summary>
    public event Action? OnServiceLoaded;

    /// <summary>Given in the boot scene. Without it nothing is started, as in a tool that only asks who plays.</summary>
    public NumberService? numbersInitializer { get; init; }

    public LoadedServices LoadedServices { get; private set; }

    /// <summary>Whether the player is one of the makers.</summary>
    public bool IsTestUser { get; set; }

    public DateTime AppLaunchInitiatedTimestampUtc { get; private set; } = Clock.UtcNow;

    /// <summary>Whether the game has never come as far as its first level on this device.</summary>
    public static bool IsFirstLaunch
    {
        get => KeyValueStore.Current.GetBool(FirstLaunchKey, fallback: true);
        set
        {
            KeyValueStore.Current.Set(FirstLaunchKey, value);
            KeyValueStore.Current.Flush();
        }
    }

    /// <summary>Whether there is a game on this device to go on with. Its player is never turned away.</summary>
    public static bool HasPlayed => !IsFirstLaunch;

    /// <summary>Ends when the player has waited long enough for the game to begin. Once it has begun, it doesn't end.</summary>
    private Task WhenStartupTimedOut =>
        SplashScreenManager.LoadingComplete ? new TaskCompletionSource().Task : startupTimedOut.Task;

    private static SkyloomService Skyloom => SkyloomService.Instance;

    /// <summary>Whether the player's settings and levels are on their way or there. They come once in a run, whoever signs in later.</summary>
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
        LogInfo("The game starts");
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
        // Something is to be seen before anything is loaded.
        await Frame.End(Destruction);
        LogInfo("The services start");
        SkyloomRemoteConfigs.Instance.WhenStartupTimedOut = () => WhenStartupTimedOut;
        ConfigureCredentials();
        numbersInitializer!.SetupNumbers();

        // Whatever goes wrong from here on is told in the player's language.
        LocallyService.Instance.Initialize();
        TryInitialize();
        LogInfo("The first services have started");

        // Whoever has a sign-in fail on purpose wants to see what becomes of it.
        if (
            !await new StartupTimeout(MaxStartupTime).Within(readiness.Task, Destruction)
            && (HasStartedRemoteConfig || !Skyloom.IsAuthForced)
        )
        {
            LogService.LogWarning($"{LOG_TAG} The services are late, so the game begins with what is here");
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

    /// <summary>Nobody may play on without a save: it would be lost.</summary>
    private static void OnSaveFailedToInitialize() => PopUpsManager.ShowPopUp<ErrorRestartPopup>();

    /// <summary>The cloud has said what it holds of the player, or can't: then the player plays on without it.</summary>
    private void OnCloudSaveInitialized()
    {
        LogCall();
        SaveService.Instance.OnCloudInitialized -= OnCloudSaveInitialized;
        Loaded(LoadedServices.CloudSave);
        LogInfo("Cloud save initialized successfully");

        // A backend that hasn't told the segment has not changed it either.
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

    /// <summary>Who reads a question isn't waiting for the backend yet.</summary>
    private async Task RetryAfterConsent()
    {
        await Until(static () => !PopUpsManager.IsOpen<ConsentPopup>());
        TryInitialize();
    }

    /// <summary>
    /// Nobody has to wait for a backend that says nothing. The device knows the time, the player's progress and the settings of
    /// the last start, and who is signed in later sends what was made meanwhile.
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
        var notices = OneSignalService.Instance;
        if (!started.Add(notices))
        {
            return;
        }

        LogCall();
        notices.OnInitialized += OnOneSignalInitialized;
        notices.Initialize();
        LogInfo("Notification services initialization started");
    }

    private void OnOneSignalInitialized()
    {
        LogCall();
        OneSignalService.Instance.OnInitialized -= OnOneSignalInitialized;
    }

    /// <summary>Signs the player in, once, when the backend is there and the player has answered who may measure.</summary>
    private void RequestSkyloomAuth()
    {
        LogInfo($"RequestSkyloomAuth() called - LoadedServices: {LoadedServices}");
        var isDue =
            LoadedServices.HasFlag(LoadedServices.SkyloomInitialized)
            && HasConsentResult
            && !LoadedServices.HasFlag(LoadedServices.SkyloomAuthenticated);
        if (isDue && started.Add(nameof(RequestSkyloomAuth)))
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
