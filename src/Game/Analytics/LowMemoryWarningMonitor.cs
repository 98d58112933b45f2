namespace Lexora.Analytics;

/// <param name="memoryThreshold">The lowest threshold above the available memory, in megabytes.</param>
/// <param name="freeMemory">Available memory in megabytes.</param>
/// <param name="timeFromSessionStart">Seconds since the start of the game.</param>
public sealed record LowMemoryWarningEventData(
    int memoryThreshold,
    int freeMemory,
    float freeMemoryPerc,
    int level,
    string levelId,
    int timeFromSessionStart
);

/// <summary>
/// The available memory crossed one of the thresholds, in either direction, and is still below the highest one.
/// </summary>
public sealed class LowMemoryWarningAnalyticsEvent()
    : AnalyticsEvent<LowMemoryWarningEventData>(data =>
        new()
        {
            { "memory_threshold", data.memoryThreshold },
            { "free_memory", data.freeMemory },
            { "free_memory_perc", data.freeMemoryPerc },
            { "level", data.level },
            { "level_id", data.levelId },
            { "time_from_session_start", data.timeFromSessionStart },
        }
    );

/// <summary>Starts the memory tracker with the current settings, and reports low memory to analytics.</summary>
public sealed class LowMemoryWarningMonitor : SceneSingleton<LowMemoryWarningMonitor>
{
    private const string LogTag = "[LowMemoryWarningMonitor]";

    /// <summary>Thresholds of available memory, in megabytes.</summary>
    private static readonly int[] Limits = [300, 200, 100];

    protected override void OnEnabled()
    {
        var memory = MemoryTrackerService.Instance;
        Subscribe(
            OnMemoryThresholdChanged,
            on => memory.MemoryThresholdChangedEvent += on,
            off => memory.MemoryThresholdChangedEvent -= off
        );
        var settings = ConfigController.Instance;
        Subscribe(
            OnConfigChanged,
            on => settings.OnRemoteConfigApplied += on,
            off => settings.OnRemoteConfigApplied -= off
        );
    }

    protected override void OnStarted() => OnConfigChanged(ConfigController.Instance.GetConfig<GameplaySettings>());

    private static void OnConfigChanged(AbstractConfig config)
    {
        if (config is GameplaySettings settings)
        {
            MemoryTrackerService.Instance.Activate(new(settings.MemoryTracker, settings.LowMemoryPollSeconds, Limits));
        }
    }

    private void OnMemoryThresholdChanged(MemoryStatus status)
    {
        if (status.MemoryUsageLevel == MemoryUsageLevel.Low)
        {
            Log.Info($"{LogTag} low_memory_warning: {status.MemoryUsageLevel}");
            return;
        }

        // Don't use GameManager.Instance, because it would create a new manager before the first level.
        var isPlaying = Object.Stage!.FindAll<GameManager>().Any(static game => game.IsGameActive);
        var level = isPlaying ? LevelManager.CurrentLevelIndex(GameType.MainGame) : 0;
        var levelId =
            isPlaying && LevelManager.Instance.GetCurrentLevel(GameType.MainGame) is { } current
                ? EventParameters.ToInvariantString(current.levelId)
                : "";
        var data = new LowMemoryWarningEventData(
            status.MemoryThreshold,
            (int)status.FreeMemory,
            status.FreeMemoryPercent,
            level,
            levelId,
            (int)Clock.Real
        );
        Log.Info(
            $"{LogTag} low_memory_warning: level={status.MemoryUsageLevel} threshold={data.memoryThreshold}MB "
                + $"free={data.freeMemory}MB ({data.freeMemoryPerc}%) level={level} levelId='{levelId}' t={data.timeFromSessionStart}s"
        );
        AnalyticsHelpers.Send<LowMemoryWarningAnalyticsEvent, LowMemoryWarningEventData>(() => data);
    }
}
