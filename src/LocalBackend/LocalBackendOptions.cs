namespace Lexora.LocalBackend;

/// <summary>What a developer can have otherwise on this machine. Nothing that comes from outside may reach it.</summary>
public sealed record LocalBackendOptions
{
    /// <summary>The user counts as a developer, who may choose a segment.</summary>
    public bool IsDeveloper;

    /// <summary>How far the server's clock is ahead, so that days can be turned.</summary>
    public TimeSpan TimeOffset;

    /// <summary>How long a session lasts. It gets new tokens when half of that is over.</summary>
    public TimeSpan SessionLength = TimeSpan.FromHours(1);

    /// <summary>What goes wrong, by the method's name ("saveMyStateRawAsync"); "*" stands for all the others.</summary>
    public Dictionary<string, Fault> Faults = [];

    /// <summary>How a method misbehaves.</summary>
    public sealed record Fault
    {
        /// <summary>It fails with these: origin, domain, scope and detail.</summary>
        public int[]? Codes;

        /// <summary>It never answers, and does nothing.</summary>
        public bool Silent;

        /// <summary>It answers after this time.</summary>
        public TimeSpan? Delay;
    }
}
