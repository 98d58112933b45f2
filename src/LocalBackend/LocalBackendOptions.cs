namespace Lexora.LocalBackend;

/// <summary>Options of the local backend for developers. Never set them from external input.</summary>
public sealed record LocalBackendOptions
{
    /// <summary>Whether the user is a developer, who can choose a segment.</summary>
    public bool IsDeveloper;

    /// <summary>Offset of the server's clock, for testing other days.</summary>
    public TimeSpan TimeOffset;

    /// <summary>Duration of a session. Its tokens are renewed after half of that time.</summary>
    public TimeSpan SessionLength = TimeSpan.FromHours(1);

    /// <summary>Simulated faults by method name ("saveMyStateRawAsync"). "*" applies to all other methods.</summary>
    public Dictionary<string, Fault> Faults = [];

    /// <summary>A simulated fault of a method.</summary>
    public sealed record Fault
    {
        /// <summary>Error codes for a failure: origin, domain, scope and detail.</summary>
        public int[]? Codes;

        /// <summary>Whether the method does nothing and never responds.</summary>
        public bool Silent;

        /// <summary>Time until the response.</summary>
        public TimeSpan? Delay;
    }
}
