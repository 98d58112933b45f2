/*
 * Sorts the numeric error codes of the platform into four record types, which ApiError and
 * LifecycleReasonMap then tell apart by pattern matching.
 */
namespace Skyloom;

public enum InternalDetail
{
    Unspecified = 0,
    NotInitialized = 1,
    RuntimeUnavailable = 2,
    DependencyMissing = 3,
    PersistenceFailed = 4,
    DecodeFailed = 5,
    EmptyResponse = 6,
}

/// <summary>
/// Has no name for 0, so a networking error with detail 0 prints as "Networking(0)".
/// </summary>
public enum NetworkingDetail
{
    TransportTransient = 1,
    TransportUnavailable = 2,
    Unauthorized = 3,
    AuthenticationFailed = 4,
    RateLimited = 5,
    SessionRefreshNotPossible = 6,
    SessionUnrecoverable = 7,
    SessionNotFound = 8,
    SessionServerRefreshMalfunction = 9,
    SessionUpdateInProgress = 10,
}

/// <summary>The category of an error.</summary>
public abstract record SdkErrorDomain
{
    /// <summary>
    /// Only domain 4 uses the scope. The codes 2, 0, 5 give Networking(RateLimited). An unknown
    /// domain counts as internal, so 9, 0, 3 gives Internal(DependencyMissing). The casts accept
    /// undefined details, which keep their number.
    /// </summary>
    public static SdkErrorDomain From(int domain, int scope, int detail) =>
        domain switch
        {
            2 => new Networking((NetworkingDetail)detail),
            3 => new Input(),
            4 => new Execution(SdkErrorScope.From(scope, detail)),
            _ => new Internal((InternalDetail)detail),
        };

    public sealed record Networking(NetworkingDetail Detail) : SdkErrorDomain
    {
        public override string ToString() => $"Networking({Detail})";
    }

    public sealed record Input : SdkErrorDomain
    {
        public override string ToString() => "Input";
    }

    public sealed record Execution(SdkErrorScope Scope) : SdkErrorDomain
    {
        public override string ToString() => $"Execution({Scope})";
    }

    public sealed record Internal(InternalDetail Detail) : SdkErrorDomain
    {
        public override string ToString() => $"Internal({Detail})";
    }
}
