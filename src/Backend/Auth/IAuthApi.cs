using Skyloom.Joybay.Auth;
using Skyloom.Protocol.Functional.Auth.V1;
using Session = Skyloom.Joybay.Auth.Session;

namespace Skyloom.Joybay;

/// <summary>Authenticates the installation and reports changes of its session.</summary>
public interface IAuthApi
{
    /// <summary>Raised when the session has ended and can't be refreshed. Called on the platform's thread.</summary>
    event Action? SessionCollapsed;

    /// <summary>Raised when there is a new or refreshed session. Called on the platform's thread.</summary>
    event Action<Session>? SessionUpdated;

    /// <summary>
    /// Authenticates the installation. The task completes on the platform's thread, even if the caller has a
    /// synchronization context.
    /// </summary>
    Task<Outcome<User, ApiError>> Authenticate(bool isSandbox, RestoreInquiry? restoreInquiry = null);

    /// <summary>Authenticates and requests the named additional fields.</summary>
    Task<Outcome<AuthenticateResponse, ApiError>> Authenticate(
        IReadOnlyList<string> customIncludes,
        bool isSandbox,
        RestoreInquiry? restoreInquiry = null
    );

    /// <summary>Replaces the platform's current session.</summary>
    Task OverrideSessionWith(Session session);
}
