using System.Diagnostics;

namespace Vex.Services;

/// <summary>Watches the machine's available memory and reports when it crosses a limit.</summary>
public sealed class MemoryTrackerService : SceneSingleton<MemoryTrackerService>, IUpdated
{
    /// <summary>Minimum time between checks, in seconds. More frequent checks would keep an idle game busy.</summary>
    private const float MinPeriod = 1;

    private List<int> limits = [];

    /// <summary>Seconds between two checks; null while the tracker is inactive.</summary>
    private float? period;
    private double nextCheckTime;
    private bool hasFailed;

    /// <summary>Raised when the usage level rises or falls.</summary>
    public event Action<MemoryStatus>? MemoryThresholdChangedEvent;

    public MemoryStatus Status { get; } = new();

    /// <summary>Reads the machine's memory. Replaceable for tests.</summary>
    public Func<MemoryData> GetMemoryData { get; init; } = MemoryData.Read;

    /// <summary>Starts watching with these settings, which replace all earlier ones.</summary>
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

    /// <summary>Checks memory only in frames that are rendered anyway, so that an idle game isn't woken up.</summary>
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

        var previousLevel = Status.MemoryUsageLevel;
        var level = (MemoryUsageLevel)(limits.Count(limit => memory.FreeMemory <= limit) - 1);
        Status.FreeMemory = memory.FreeMemory;
        Status.FreeMemoryPercent = 100 * memory.FreeMemory / memory.TotalMemory;
        Status.MemoryThreshold = level == MemoryUsageLevel.Low ? -1 : limits[(int)level];
        Status.MemoryUsageLevel = level;
        if (level != previousLevel)
        {
            LogDebug($"Memory level changed: {previousLevel} -> {level}");
            MemoryThresholdChangedEvent?.Invoke(Status);
        }

        LogDebug($"Memory status: {level}(th: {Status.MemoryThreshold}mb) - free {Status.FreeMemory}mb");
    }
}
