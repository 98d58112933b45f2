using Skyloom;
using Skyloom.Joybay.Account;
using Skyloom.Joybay.Auth;
using Skyloom.Privacy;

namespace Lexora.Services;

/// <summary>
/// The game's one way to the backend: starts its client, signs the player in and knows what is decided for the player. Every
/// result comes as an event on the main thread, failures too.
/// </summary>
public sealed partial class SkyloomService : SceneSingleton<SkyloomService>, IService, ISegmentInfo
{
    private const string LOG_TAG = "[SkyloomService]";
    private const int ERROR_CODE_INITIALIZATION_FAILED = 1001;
    private const double INITIALIZATION_TIMEOUT_SECONDS = 8;

    private Task<ISkyloomSdk?> creation = Task.FromResult<ISkyloomSdk?>(null);
    private Task? initialization;
    private bool _isLaunchInitialized;

    public event Action? OnInitialized;

    /// <summary>Never comes: a failure has a code.</summary>
    public event Action? OnFailedToInitialize
    {
        add { }
        remove { }
    }

    public event Action<int>? OnFailedToInitializeWithCode;

    /// <summary>The player is signed in, and the segment was asked for.</summary>
    public event Action<User>? OnAuthenticated;

    /// <summary>Signing in was given up.</summary>
    public event Action? OnAuthenticatedFailed;

    /// <summary>The backend's time, or the machine's own where that can't be had.</summary>
    public event Action<DateTime>? OnTimeReceived;

    public event Action<IReadOnlyList<AccountUserProperty>>? OnCustomUserPropertiesReceived;

    public event Action? OnCustomUserPropertiesFailed;

    public event Action<string, string?>? FeatureFlagChanged;

    public event Action<TrackingAuthorization>? OnAttPermissionUpdated;

    /// <summary>Makes the client, over the library that this machine has. Another thread does it while the first picture is drawn.</summary>
    public Func<ISkyloomSdk>? Connect { get; init; }

    /// <summary>None only when it couldn't be made.</summary>
    public ISkyloomSdk? SDK => creation.Result;

    /// <summary>Whether the last start failed because no answer came at all.</summary>
    public bool HasInitializationTimedOut { get; private set; }

    public bool IsAttPermissionResolved { get; private set; }

    public bool IsAttPermissionRequestStarted { get; private set; }

    private static SkyloomCredentials? Credentials =>
        ConfigController.Instance.GetCredentialsConfig<CredentialsConfigs>()?.Skyloom;

    public void Initialize() => InitializeAsync().Forget();

    /// <summary>The key of the backend that a debug link asks for, else the app's own. Never log it.</summary>
    public string? GetApiKey() =>
        DeepLinkController.GetSkyloomEnvironment() switch
        {
            "" => Credentials?.ApiKey,
            "dev" => Credentials?.DEV_API_KEY,
            _ => Credentials?.PROD_API_KEY,
        };

    /// <summary>Asks whether the player may be tracked. There is no such question here, so the answer comes at once, and only once.</summary>
    public void RequestPermission(Action<TrackingAuthorization>? authorizationUpdated)
    {
        IsAttPermissionRequestStarted = true;
        if (IsAttPermissionResolved)
        {
            Log.Info($"{LOG_TAG} ATT already resolved this session.");
            return;
        }

        Log.Info($"{LOG_TAG} ATT TransparencyOnResponded: {TrackingAuthorization.NotApplicable}");
        IsAttPermissionResolved = true;
        OnAttPermissionUpdated?.Invoke(TrackingAuthorization.NotApplicable);
        authorizationUpdated?.Invoke(TrackingAuthorization.NotApplicable);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (ReferenceEquals(Instance, this) && Connect != null)
        {
            creation = Frame.OnWorker(Create);
        }
    }

    protected override void OnEnabled()
    {
        Object.Stage!.FocusChanged += OnApplicationFocus;
        NetworkManager.OnNetworkChanged += OnNetworkChanged;
    }

    protected override void OnDisabled()
    {
        Object.Stage!.FocusChanged -= OnApplicationFocus;
        NetworkManager.OnNetworkChanged -= OnNetworkChanged;
    }

    protected override void OnDestroyed()
    {
        if (SDK?.Joybay is { } joybay)
        {
            joybay.Auth.SessionCollapsed -= SessionCollapsed;
            joybay.Auth.SessionUpdated -= OnSessionUpdated;
            joybay.Personalization.Updated -= OnPersonalizationUpdated;
        }
    }

    private ISkyloomSdk? Create()
    {
        ISkyloomSdk? made = null;
        try
        {
            made = Connect!();
            if (made.SetLogLevel(Skyloom.Logging.LogLevel.Error) is { IsOk: false } outcome)
            {
                Log.Warning($"{LOG_TAG} SetLogLevel failed: {outcome.Status}");
            }
        }
        catch (Exception exception)
        {
            LogService.LogException(exception);
        }

        return made;
    }

    private async Task InitializeAsync()
    {
        _isLaunchInitialized = false;
        if (GetApiKey() is not { Length: > 0 } key)
        {
            LogService.LogError("Skyloom API key is missing.");
            ReportInitializationFailure(ERROR_CODE_INITIALIZATION_FAILED);
            return;
        }

        try
        {
            await InitializeSdk(key);
        }
        catch (Exception exception) when (!IsDestroyed)
        {
            ReportInitializationFailure(ERROR_CODE_INITIALIZATION_FAILED);
            LogService.LogException(exception);
        }
    }

    private async Task InitializeSdk(string apiKey)
    {
        Log.Info($"{LOG_TAG} InitializeSdk event");
        var client = await creation
            ?? await (creation = Frame.OnWorker(Create))
            ?? throw new InvalidOperationException("There is no SDK.");
        var answer = client.Initialize(apiKey);
        initialization = answer;
        HasInitializationTimedOut = !await Frame.Within(answer, INITIALIZATION_TIMEOUT_SECONDS, Destruction);
        if (HasInitializationTimedOut)
        {
            ReportInitializationFailure(ERROR_CODE_INITIALIZATION_FAILED + (int)InitializeError.Network);
        }

        // An answer that nobody waits for still counts, unless the question was asked again since.
        var outcome = await answer;
        if (answer != initialization || (HasInitializationTimedOut && !outcome.IsOk))
        {
            return;
        }

        if (!outcome.IsOk)
        {
            var code = ERROR_CODE_INITIALIZATION_FAILED + (int)outcome.Status;
            Log.Info($"{LOG_TAG} InitializeSdk event failed: {outcome.Status} ({code}) - {outcome.ErrorReport}");
            ReportInitializationFailure(code);
            return;
        }

        // Initialised again, the service still hears everything once.
        client.Joybay.Auth.SessionUpdated -= OnSessionUpdated;
        client.Joybay.Auth.SessionUpdated += OnSessionUpdated;
        client.Joybay.Personalization.Updated -= OnPersonalizationUpdated;
        client.Joybay.Personalization.Updated += OnPersonalizationUpdated;
        Log.Info($"{LOG_TAG} InitializeSdk event successfully");
        _isLaunchInitialized = true;
        DispatcherHelper.InvokeAsync(() => OnInitialized?.Invoke());
    }

    private void ReportInitializationFailure(int code) =>
        DispatcherHelper.InvokeAsync(() => OnFailedToInitializeWithCode?.Invoke(code));
}
