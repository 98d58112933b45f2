namespace Lexora.Analytics;

/// <summary>Reports the available memory to analytics, for example at the start of each level.</summary>
public sealed class FreeMemoryTracker
    : SceneSingleton<FreeMemoryTracker>,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<LevelCompletedEvent>
{
    /// <summary>The machine's available memory in megabytes; -1 if unknown.</summary>
    public static int FreeMemory => (int)MemoryTrackerService.Instance.Status.FreeMemory;

    /// <param name="trigger">Reason for the report, only used in the log.</param>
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
        var memory = MemoryTrackerService.Instance;
        Subscribe(
            OnMemoryThresholdChanged,
            on => memory.MemoryThresholdChangedEvent += on,
            off => memory.MemoryThresholdChangedEvent -= off
        );
        Subscribe(OnApplicationPause, on => Object.Stage!.PauseChanged += on, off => Object.Stage!.PauseChanged -= off);
    }

    protected override void OnStarted() => Sample("game_start");

    private static void OnApplicationPause(bool isHidden) => Sample(isHidden ? "background" : "foreground");

    /// <summary>
    /// Reports when the memory becomes critically low, because desktops don't send low-memory warnings.
    /// </summary>
    private static void OnMemoryThresholdChanged(MemoryStatus status)
    {
        if (status.MemoryUsageLevel == MemoryUsageLevel.Critical)
        {
            Sample("low_memory");
        }
    }
}
