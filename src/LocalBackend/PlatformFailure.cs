namespace Lexora.LocalBackend;

/// <summary>A failure of a request. The client receives it as four error codes.</summary>
internal sealed class PlatformFailure(int origin, int domain, int scope, int detail, Exception? cause = null)
    : Exception($"Failed with the codes {origin}, {domain}, {scope}, {detail}", cause)
{
    private const int Native = 2;

    /// <summary>The servers can't be reached.</summary>
    public static PlatformFailure Unreachable => new(Native, domain: 2, scope: 0, detail: 2);

    public static PlatformFailure SessionNotFound => new(Native, domain: 2, scope: 0, detail: 8);

    public int Origin => origin;

    public int Domain => domain;

    public int Scope => scope;

    public int Detail => detail;

    /// <summary>A service refused the request. Its schema defines the possible reasons.</summary>
    public static PlatformFailure Execution<TReason>(UnitScope scope, TReason reason)
        where TReason : struct, Enum => new(Native, domain: 4, (int)scope, Convert.ToInt32(reason));

    /// <summary>The request is invalid.</summary>
    public static PlatformFailure Input(Exception? cause = null) => new(Native, domain: 3, scope: 0, detail: 0, cause);

    /// <summary>A file can't be read or written.</summary>
    public static PlatformFailure Storage(Exception? cause = null) =>
        new(Native, domain: 1, scope: 0, detail: 4, cause);

    /// <summary>Any other internal error.</summary>
    public static PlatformFailure Internal(Exception cause) => new(Native, domain: 1, scope: 0, detail: 0, cause);
}

/// <summary>The services, as numbered in error codes.</summary>
internal enum UnitScope
{
    StateStorage = 1,
    Economy = 2,
    Personalization = 3,
    Tournament = 4,
    Account = 5,
    Auth = 6,
    ConfigStorage = 7,
}
