using Skyloom;
using Skyloom.Joybay.Account;
using Skyloom.Joybay.Auth;
using Skyloom.Privacy;

namespace Lexora.Services;

/// <summary>
/// The game's access to the backend: starts the client, signs the player in and provides their personalized data.
/// Events are raised on the main thread.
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

    /// <summary>Never raised. See <see cref="OnFailedToInitializeWithCode"/>.</summary>
    public event Action? OnFailedToInitialize
    {
        add { }
        remove { }
    }

    public event Action<int>? OnFailedToInitializeWithCode;

    /// <summary>Raised when the player is signed in and the segment has been requested.</summary>
    public event Action<User>? OnAuthenticated;

    /// <summary>Raised when the player couldn't be signed in, or when a step after the sign-in has failed.</summary>
    public event Action? OnAuthenticatedFailed;

    /// <summary>Raised with the backend's time, or with the machine's if the request fails.</summary>
    public event Action<DateTime>? OnTimeReceived;

    [Unused]
    public event Action<IReadOnlyList<AccountUserProperty>>? OnCustomUserPropertiesReceived;

    [Unused]
    public event Action? OnCustomUserPropertiesFailed;

    public event Action<string, string?>? FeatureFlagChanged;

    [Unused]
    public event Action<TrackingAuthorization>? OnAttPermissionUpdated;

    /// <summary>Creates the client. Called on a worker thread while the first frame is rendered.</summary>
    public Func<ISkyloomSdk>? Connect { get; init; }

    /// <summary>The client; null if it couldn't be created. Blocks until the creation has finished.</summary>
    public ISkyloomSdk? SDK => creation.Result;

    /// <summary>Whether the last initialization failed because of a timeout.</summary>
    public bool HasInitializationTimedOut { get; private set; }

    /// <summary>Whether the backend has reported its time since the game was started.</summary>
    public bool HasServerTime { get; private set; }

    public bool IsAttPermissionResolved { get; private set; }

    public bool IsAttPermissionRequestStarted { get; private set; }

    private static SkyloomCredentials? Credentials =>
        ConfigController.Instance.GetCredentialsConfig<CredentialsConfigs>()?.Skyloom;

    public void Initialize() => InitializeAsync().Forget();

    /// <summary>The API key of the environment selected by a debug link, or the default one. Never log it.</summary>
    public string? GetApiKey() =>
        DeepLinkController.GetSkyloomEnvironment() switch
        {
            "" => Credentials?.ApiKey,
            "dev" => Credentials?.DEV_API_KEY,
            _ => Credentials?.PROD_API_KEY,
        };

    /// <summary>
    /// Requests the permission for app tracking. Desktops don't have this permission, so the callback is called
    /// immediately, but only once.
    /// </summary>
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
        Subscribe(OnApplicationFocus, on => Object.Stage!.FocusChanged += on, off => Object.Stage!.FocusChanged -= off);
        Subscribe(
            OnNetworkChanged,
            on => NetworkManager.OnNetworkChanged += on,
            off => NetworkManager.OnNetworkChanged -= off
        );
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
        ISkyloomSdk? client = null;
        try
        {
            client = Connect!();
            if (client.SetLogLevel(Skyloom.Logging.LogLevel.Error) is { IsOk: false } outcome)
            {
                Log.Warning($"{LOG_TAG} SetLogLevel failed: {outcome.Status}");
            }
        }
        catch (Exception exception)
        {
            LogService.LogException(exception);
        }

        return client;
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
            ?? throw new InvalidOperationException("The SDK could not be created.");
        var request = client.Initialize(apiKey);
        initialization = request;
        HasInitializationTimedOut = !await Frame.Within(request, INITIALIZATION_TIMEOUT_SECONDS, Destruction);
        if (HasInitializationTimedOut)
        {
            ReportInitializationFailure(ERROR_CODE_INITIALIZATION_FAILED + (int)InitializeError.Network);
        }

        // Use a successful response even after the timeout, unless the client has been initialized again since.
        var outcome = await request;
        if (request != initialization || (HasInitializationTimedOut && !outcome.IsOk))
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

        // Unsubscribe first, so that a second initialization doesn't subscribe twice.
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
