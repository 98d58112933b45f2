using Skyloom.Joybay.Auth;
using Skyloom.Protocol.Functional.Auth.V1;
using Session = Skyloom.Joybay.Auth.Session;

namespace Skyloom.Joybay;

/// <summary>Signs the installation in and tells what becomes of its session.</summary>
public interface IAuthApi
{
    /// <summary>The session ended and can't be refreshed. Raised on the platform's thread.</summary>
    event Action? SessionCollapsed;

    /// <summary>There is a new or refreshed session. Raised on the platform's thread.</summary>
    event Action<Session>? SessionUpdated;

    /// <summary>Its outcome comes on the platform's thread, also for who waits for it on another.</summary>
    Task<Outcome<User, ApiError>> Authenticate(bool isSandbox, RestoreInquiry? restoreInquiry = null);

    /// <summary>Signs in and brings along what is named.</summary>
    Task<Outcome<AuthenticateResponse, ApiError>> Authenticate(
        IReadOnlyList<string> customIncludes,
        bool isSandbox,
        RestoreInquiry? restoreInquiry = null
    );

    /// <summary>Gives the platform another session to go on with.</summary>
    Task OverrideSessionWith(Session session);
}
