namespace Vex.Services;

/// <summary>How scarce memory is: below how many of the watched limits it has fallen.</summary>
public enum MemoryUsageLevel
{
    Low = -1,
    Medium,
    High,
    Critical,
}

/// <summary>What is known of the machine's memory, always up to date. -1 stands for what nobody knows yet.</summary>
public sealed class MemoryStatus
{
    public MemoryUsageLevel MemoryUsageLevel { get; internal set; } = MemoryUsageLevel.Low;

    /// <summary>Megabytes that the system can still give.</summary>
    public float FreeMemory { get; internal set; } = -1;

    public float FreeMemoryPercent { get; internal set; } = -1;

    /// <summary>The limit that memory has fallen below, in megabytes.</summary>
    public int MemoryThreshold { get; internal set; } = -1;
}

/// <summary>How memory is watched.</summary>
/// <param name="RequestTimeout">Seconds from one look to the next.</param>
/// <param name="MemoryLimits">Megabytes; the three largest count.</param>
public sealed record MemorySettings(bool Enabled, float RequestTimeout, IReadOnlyList<int> MemoryLimits);
