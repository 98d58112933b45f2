namespace Lexora.Analytics;

/// <summary>Lets analytics know how much memory players have left, at the moments that need it.</summary>
public sealed class FreeMemoryTracker
    : SceneSingleton<FreeMemoryTracker>,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<LevelCompletedEvent>
{
    /// <summary>Whole megabytes that the machine can still give; -1 when nobody knows.</summary>
    public static int FreeMemory => (int)MemoryTrackerService.Instance.Status.FreeMemory;

    /// <param name="trigger">Why now, for the log.</param>
    public static void Sample(string trigger)
    {
        Log.Info($"[FreeMemoryTracker] free_memory -> {FreeMemory} MB (trigger: {trigger})");
        if (FreeMemory >= 0)
        {
            Numbers.SendUserProperty(UserPropertyKeys.FreeMemory, FreeMemory);
        }
    }

    public void OnNotify(LevelStartedEvent started) => Sample("level_start");

    public void OnNotify(LevelCompletedEvent completed) => Sample("level_end");

    protected override void OnEnabled()
    {
        MemoryTrackerService.Instance.MemoryThresholdChangedEvent += OnMemoryThresholdChanged;
        Object.Stage!.PauseChanged += OnApplicationPause;
    }

    protected override void OnStarted() => Sample("game_start");

    protected override void OnDisabled()
    {
        MemoryTrackerService.Instance.MemoryThresholdChangedEvent -= OnMemoryThresholdChanged;
        Object.Stage!.PauseChanged -= OnApplicationPause;
    }

    private static void OnApplicationPause(bool isHidden) => Sample(isHidden ? "background" : "foreground");

    /// <summary>No desktop warns a program of the end of memory, so the last limit does.</summary>
    private static void OnMemoryThresholdChanged(MemoryStatus status)
    {
        if (status.MemoryUsageLevel == MemoryUsageLevel.Critical)
        {
            Sample("low_memory");
        }
    }
}
