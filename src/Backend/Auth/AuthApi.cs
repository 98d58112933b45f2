/*
 * Authenticates the installation and relays session events from the platform. The constructor
 * registers two listener objects as observers, and the public events add and remove handlers on
 * those listeners. Both public Authenticate overloads end in the private generic one, which
 * completes the request from AuthRequestBuilder, sends it and maps the reply. OverrideSessionWith
 * goes the other way and gives the platform a session from the client.
 */
using Skyloom.Joybay.Auth;
using Skyloom.Protocol.Functional.Auth.V1;
using Session = Skyloom.Joybay.Auth.Session;

namespace Skyloom.Joybay.Authentication;

public sealed class AuthApi : PlatformUnit, IAuthApi
{
    private readonly AuthRequestBuilder requests;
    private readonly SessionCollapsedListener collapseListener = new();
    private readonly SessionRefreshedListener refreshListener = new();

    public AuthApi(PlatformObject auth, AuthRequestBuilder requests)
        : base(auth)
    {
        this.requests = requests;
        // Registered before the constructor returns, so the observers are in place before a caller
        // can authenticate through this object.
        auth.CallByName("setCollapseObserver", collapseListener);
        auth.CallByName("setRefreshObserver", refreshListener);
    }

    public event Action? SessionCollapsed
    {
        add => collapseListener.SessionCollapsed += value;
        remove => collapseListener.SessionCollapsed -= value;
    }

    public event Action<Session>? SessionUpdated
    {
        add => refreshListener.SessionUpdated += value;
        remove => refreshListener.SessionUpdated -= value;
    }

    public Task<Outcome<User, ApiError>> Authenticate(bool isSandbox, RestoreInquiry? restoreInquiry = null) =>
        Authenticate(reply => reply.Session.ToUser(), [], isSandbox, restoreInquiry);

    public Task<Outcome<AuthenticateResponse, ApiError>> Authenticate(
        IReadOnlyList<string> customIncludes,
        bool isSandbox,
        RestoreInquiry? restoreInquiry = null
    ) => Authenticate(reply => reply, customIncludes, isSandbox, restoreInquiry);

    /// <summary>
    /// Failures are logged and not passed on: the task completes normally after an error report and
    /// after an exception, including one from ToProto. Callers can't tell from it whether the
    /// session was replaced.
    /// </summary>
    public async Task OverrideSessionWith(Session session)
    {
        try
        {
            var reply = await AwaitableAsync
                .ExecuteRaw(Platform, PlatformMethods.OverrideSession, session.ToProto())
                .ConfigureAwait(false);
            if (reply.Report is { } report)
            {
                SkyloomEngineLogging.Error($"Override session returned error {report}");
            }
        }
        catch (Exception exception)
        {
            SkyloomEngineLogging.Exception(exception);
        }
    }

    private async Task<Outcome<T, ApiError>> Authenticate<T>(
        Func<AuthenticateResponse, T> map,
        IReadOnlyList<string> includes,
        bool isSandbox,
        RestoreInquiry? restoreInquiry
    )
    {
        // Runs on the caller's thread before the first await, including the device and storage
        // reads in Build.
        var request = requests.Build();
        request.IsSandbox = isSandbox;
        // Stays null without an inquiry, which leaves the field out of the message.
        request.RestoreInquiry = restoreInquiry?.ToProto();
        request.IncludeFields.Add(includes.Select(name => new IncludeField { FieldName = name }));
        var reply = await AwaitableAsync
            .ExecuteRaw(Platform, PlatformMethods.Authenticate, request)
            .ConfigureAwait(false);
        return reply.To(map, ApiError.From);
    }
}
