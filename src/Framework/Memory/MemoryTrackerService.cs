using System.Diagnostics;

namespace Vex.Services;

/// <summary>Watches how much memory the machine can still give, and tells when that crosses a limit.</summary>
public sealed class MemoryTrackerService : SceneSingleton<MemoryTrackerService>, IUpdated
{
    /// <summary>Seconds. Looking more often would keep a resting game busy.</summary>
    private const float MinPeriod = 1;

    private List<int> limits = [];

    /// <summary>Seconds between two looks; none while nobody wants to know.</summary>
    private float? period;
    private double nextCheckTime;
    private bool hasFailed;

    /// <summary>Memory is scarcer than before, or less so.</summary>
    public event Action<MemoryStatus>? MemoryThresholdChangedEvent;

    public MemoryStatus Status { get; } = new();

    /// <summary>Where the figures come from.</summary>
    public Func<MemoryData> GetMemoryData { get; init; } = MemoryData.Read;

    /// <summary>Watches from now on, and in no other way than this.</summary>
    public void Activate(MemorySettings memorySettings)
    {
        Deactivate();
        if (memorySettings.Enabled)
        {
            LogDebug("Start Tracking");
            limits = [.. memorySettings.MemoryLimits.OrderDescending().Take((int)MemoryUsageLevel.Critical + 1)];
            period = Math.Max(MinPeriod, memorySettings.RequestTimeout);
            nextCheckTime = Clock.Game + period.Value;
        }
    }

    public void Deactivate()
    {
        if (period != null)
        {
            LogDebug("Stop Tracking");
            period = null;
        }
    }

    /// <summary>Looks when there is a frame anyway: waiting for the next look would wake a resting game.</summary>
    void IUpdated.OnUpdate()
    {
        if (period is { } seconds && Clock.Game >= nextCheckTime)
        {
            nextCheckTime = Clock.Game + seconds;
            CheckMemory();
        }
    }

    [Conditional("DEBUG")]
    private static void LogDebug(string message) => Log.Info($"[MemoryTracker] {message}");

    private void CheckMemory()
    {
        try
        {
            Update(GetMemoryData());
            hasFailed = false;
        }
        catch (Exception exception)
        {
            if (!hasFailed)
            {
                LogService.LogWarning($"[MemoryTracker] {exception.WithStackTrace()}");
            }

            hasFailed = true;
        }
    }

    private void Update(MemoryData memory)
    {
        if (memory.FreeMemory < 0)
        {
            return;
        }

        var (level, before) = (
            (MemoryUsageLevel)(limits.Count(limit => memory.FreeMemory <= limit) - 1),
            Status.MemoryUsageLevel
        );
        Status.FreeMemory = memory.FreeMemory;
        Status.FreeMemoryPercent = 100 * memory.FreeMemory / memory.TotalMemory;
        Status.MemoryThreshold = level == MemoryUsageLevel.Low ? -1 : limits[(int)level];
        Status.MemoryUsageLevel = level;
        if (level != before)
        {
            LogDebug($"Memory level changed: {before} -> {level}");
            MemoryThresholdChangedEvent?.Invoke(Status);
        }

        LogDebug($"Memory status: {level}(th: {Status.MemoryThreshold}mb) - free {Status.FreeMemory}mb");
    }
}
