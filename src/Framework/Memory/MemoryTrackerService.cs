using System.Diagnostics;

namespace Vex.Services;

/// <summary>Watches how much memory the machine can still give, and tells when that crosses a limit.</summary>
public sealed class MemoryTrackerService : SceneSingleton<MemoryTrackerService>, IUpdated
{
    /// <summary>Seconds. Looking more often would keep a resting game busy.</summary>
    private const float ShortestPeriod = 1;

    private List<int> limits = [];

    /// <summary>Seconds between two looks; none while nobody wants to know.</summary>
    private float? period;
    private double nextLook;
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
            Tell("Start Tracking");
            limits = [.. memorySettings.MemoryLimits.OrderDescending().Take((int)MemoryUsageLevel.Critical + 1)];
            period = Math.Max(ShortestPeriod, memorySettings.RequestTimeout);
            nextLook = Clock.Game + period.Value;
        }
    }

    public void Deactivate()
    {
        if (period != null)
        {
            Tell("Stop Tracking");
            period = null;
        }
    }

    /// <summary>Looks when there is a frame anyway: waiting for the next look would wake a resting game.</summary>
    void IUpdated.OnUpdate()
    {
        if (period is { } seconds && Clock.Game >= nextLook)
        {
            nextLook = Clock.Game + seconds;
            Look();
        }
    }

    [Conditional("DEBUG")]
    private static void Tell(string message) => Log.Info($"[MemoryTracker] {message}");

    private void Look()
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
                LogService.LogWarning($"[MemoryTracker] {exception.Message}");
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
            Tell($"Memory level changed: {before} -> {level}");
            MemoryThresholdChangedEvent?.Invoke(Status);
        }

        Tell($"Memory status: {level}(th: {Status.MemoryThreshold}mb) - free {Status.FreeMemory}mb");
    }
}
