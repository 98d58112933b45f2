using Skyloom;
using Skyloom.Joybay.Auth;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>
/// Provides the keys and tokens of the player's current session at the backend platform. Use them only in requests, and
/// never log them.
/// </summary>
internal sealed class AdPoolSessionProvider
{
    private ISkyloomSdk? sdk;
    private ISessionUpdatedEventProvider? notifier;

    /// <summary>Raised when the session has changed. Can be raised on any thread.</summary>
    public event Action<Session>? SessionUpdated;

    public string AccessToken { get; private set; } = "";

    public string ApiKey { get; private set; } = "";

    public IReadOnlyDictionary<string, string?>? UserContext { get; private set; }

    public bool IsPreviewEnvironment { get; private set; }

    /// <summary>
    /// Applies the current session, which also derives the first encryption key. This is slow, so call it on a worker
    /// thread.
    /// </summary>
    public void Initialize(AdModuleSettings settings)
    {
        sdk = settings.Services!.SkyloomSdk;
        notifier = settings.Services.BackendSessionUpdatedEventProvider;
        ApiKey = settings.Backend!.ApiKey ?? "";
        UserContext = settings.Backend.UserContext;
        IsPreviewEnvironment = settings.Debug.IsSkyloomPreviewEnvironment;
        sdk?.SetLogLevel(settings.Debug.SkyloomLogLevel);
        if (settings.Backend.CurrentSkyloomSession is { } session)
        {
            OnSessionUpdated(session);
        }

        Subscribe();
    }

    public void Unsubscribe()
    {
        if (sdk != null)
        {
            sdk.Joybay.Auth.SessionUpdated -= OnSessionUpdated;
        }

        if (notifier != null)
        {
            notifier.SessionUpdated -= OnSessionUpdated;
        }
    }

    private void OnSessionUpdated(Session session)
    {
        AccessToken = session.AccessToken;
        SessionUpdated?.Invoke(session);
    }

    private void Subscribe()
    {
        if (sdk != null)
        {
            sdk.Joybay.Auth.SessionUpdated += OnSessionUpdated;
        }

        if (notifier != null)
        {
            notifier.SessionUpdated += OnSessionUpdated;
        }
    }
}
