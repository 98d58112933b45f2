namespace Vex.Services;

/// <summary>
/// Memory pressure. It rises by one level for each limit in <see cref="MemorySettings"/> that the available memory
/// falls below.
/// </summary>
public enum MemoryUsageLevel
{
    Low = -1,
    Medium,
    High,
    Critical,
}

/// <summary>The machine's memory, updated by <see cref="MemoryTrackerService"/>. Unknown values are -1.</summary>
public sealed class MemoryStatus
{
    public MemoryUsageLevel MemoryUsageLevel { get; internal set; } = MemoryUsageLevel.Low;

    /// <summary>Available memory in megabytes.</summary>
    public float FreeMemory { get; internal set; } = -1;

    public float FreeMemoryPercent { get; internal set; } = -1;

    /// <summary>
    /// The lowest limit that the available memory has fallen below, in megabytes; -1 if it is above all limits.
    /// </summary>
    public int MemoryThreshold { get; internal set; } = -1;
}

/// <summary>Settings of <see cref="MemoryTrackerService"/>.</summary>
/// <param name="RequestTimeout">Seconds between two checks, at least 1.</param>
/// <param name="MemoryLimits">Limits in megabytes. Only the three largest are used.</param>
public sealed record MemorySettings(bool Enabled, float RequestTimeout, IReadOnlyList<int> MemoryLimits);
