using Skyloom;
using Skyloom.Joybay.Auth;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Follows the player's session with the backend platform. What it holds goes into requests and nowhere else.</summary>
internal sealed class AdPoolSessionProvider
{
    private ISkyloomSdk? sdk;
    private ISessionUpdatedEventProvider? notifier;

    /// <summary>Raised on the thread that has the news.</summary>
    public event Action<Session>? SessionUpdated;

    public string AccessToken { get; private set; } = "";

    public string ApiKey { get; private set; } = "";

    public IReadOnlyDictionary<string, string?>? UserContext { get; private set; }

    public bool IsPreviewEnvironment { get; private set; }

    /// <summary>The first key is made in here: no frame should wait for it.</summary>
    public void Initialize(AdModuleSettings settings)
    {
        (sdk, notifier) = (settings.Services!.SkyloomSdk, settings.Services.BackendSessionUpdatedEventProvider);
        (ApiKey, UserContext) = (settings.Backend!.ApiKey ?? "", settings.Backend.UserContext);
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
