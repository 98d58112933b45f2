namespace Lexora.LocalBackend;

/// <summary>What a developer can have otherwise on this machine. Nothing that comes from outside may reach it.</summary>
public sealed record LocalBackendOptions
{
    /// <summary>The user counts as a developer, who may choose a segment.</summary>
    public bool IsDeveloper { get; init; }

    /// <summary>How far the server's clock is ahead, so that days can be turned.</summary>
    public TimeSpan TimeOffset { get; init; }

    /// <summary>A session gets new tokens shortly before this time is over.</summary>
    public TimeSpan SessionLength { get; init; } = TimeSpan.FromHours(1);

    /// <summary>What goes wrong, by the method's name ("saveMyStateRawAsync"); "*" stands for all the others.</summary>
    public IReadOnlyDictionary<string, Fault> Faults { get; init; } = new Dictionary<string, Fault>();

    /// <summary>How a method misbehaves.</summary>
    public sealed record Fault
    {
        /// <summary>It fails with these: origin, domain, scope and detail.</summary>
        public int[]? Codes { get; init; }

        /// <summary>It never answers, and does nothing.</summary>
        public bool Silent { get; init; }

        /// <summary>It answers after this time.</summary>
        public TimeSpan? Delay { get; init; }
    }
}
