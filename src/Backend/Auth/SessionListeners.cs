/*
 * Two callback proxies turn the platform's "collapsed" and "refreshed" notifications into C#
 * events, which are raised synchronously inside the callback.
 */
using Skyloom.Joybay.Auth;
using SessionMessage = Skyloom.Protocol.Functional.Auth.V1.Session;

namespace Skyloom.Joybay.Authentication;

internal sealed class SessionCollapsedListener : ClientProxy
{
    public SessionCollapsedListener()
        : base(JniConstants.Proxy.SessionCollapsedObserver) => On("collapsed", _ =>
        {
            SkyloomEngineLogging.Info("Android notified about session collapse");
            SessionCollapsed?.Invoke();
        });

    public event Action? SessionCollapsed;
}

internal sealed class SessionRefreshedListener : ClientProxy
{
    public SessionRefreshedListener()
        : base(JniConstants.Proxy.SessionRefreshedObserver) => On("refreshed", arguments =>
        {
            SkyloomEngineLogging.Info("Android notified about session update");
            // The session message is the second callback argument. It is parsed before the event
            // is raised, so subscribers get a complete Session and not raw bytes.
            var session = new Session(SessionMessage.Parser.ParseFrom((byte[])arguments[1]!));
            SessionUpdated?.Invoke(session);
        });

    public event Action<Session>? SessionUpdated;
}
