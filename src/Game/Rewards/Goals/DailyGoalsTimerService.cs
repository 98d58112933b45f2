namespace Lexora.DailyGoals;

/// <summary>Detects new days for the daily goals, and converts dates to day keys.</summary>
public sealed class DailyGoalsTimerService : Component
{
    // Day keys are year * 400 + day of year.
    private const int KeysInYear = 400;

    /// <summary>Number of days after which the daily goals repeat.</summary>
    private const int Cycle = 10;

    private (int Key, int Last, int Index, int Segment, bool HasPendingReward) _lastDay;
    private Routine? midnight;

    /// <summary>
    /// Raised when the day or its goals have changed or a reward is pending, for example after syncing with another
    /// device.
    /// </summary>
    public event Action? OnNewDay;

    public static DateTime Today => Now.Date;

    /// <summary>Number of today in the ten-day cycle of daily goals, starting at 1.</summary>
    public static int DayIndex => CalculateDayIndex(ComputeDayKey(Today));

    /// <summary>Time until midnight.</summary>
    public static TimeSpan Remaining => VexDateTime.UntilMidnight(VexDateTime.UtcNow);

    private static (int Key, int Last, int Index, int Segment, bool HasPendingReward) Day =>
        (
            ComputeDayKey(Today),
            SaveManager.DailyGoalsLastDayKey,
            DayIndex,
            SaveManager.DailyGoalsCurrentSegmentId,
            DailyGoalsManager.PendingRewardDays.Any()
        );

    private static DateTime Now => VexDateTime.Now.ToLocalTime();

    /// <summary>Returns the key of a day. Later days have larger keys, but there are gaps between years.</summary>
    public static int ComputeDayKey(DateTime date) => date.Year * KeysInYear + date.DayOfYear;

    /// <summary>Number of days between two day keys.</summary>
    public static int DaysBetween(int from, int to) => (ToDate(to) - ToDate(from)).Days;

    /// <summary>
    /// Returns a day's number in the cycle, 1 to 10, counted from the day on which the player unlocked the goals.
    /// </summary>
    public static int CalculateDayIndex(int dayKey) => CalculateDayIndex(dayKey, SaveManager.DailyGoalsUnlockDayKey);

    public static int CalculateDayIndex(int dayKey, int unlocked) =>
        unlocked < 1 || dayKey < unlocked ? 1 : (dayKey - unlocked) % Cycle + 1;

    /// <summary>
    /// Stores the current day and its goals. <see cref="OnNewDay"/> is raised when any of these values change.
    /// </summary>
    public void RememberDay() => _lastDay = Day;

    protected override void OnEnabled()
    {
        Subscribe(CheckDay, on => PlayerSave.OnCloudDataSync += on, off => PlayerSave.OnCloudDataSync -= off);
        var timer = TimerService.Instance;
        Subscribe(CheckDay, on => timer.OnClockChanged += on, off => timer.OnClockChanged -= off);
        midnight = Run(WaitForMidnight);
    }

    private static DateTime ToDate(int dayKey) =>
        new DateTime(Math.Clamp(dayKey / KeysInYear, 1, 9998), 1, 1).AddDays(dayKey % KeysInYear - 1);

    private void CheckDay()
    {
        midnight?.Stop();
        midnight = Run(WaitForMidnight);
        if (Day != _lastDay)
        {
            OnNewDay?.Invoke();
        }
    }

    private async Task WaitForMidnight(CancellationToken token)
    {
        // Check slightly after midnight, so that the date has changed for certain.
        const double Margin = 0.01;
        await Frame.Delay(Remaining.TotalSeconds + Margin, Time.Real, token);
        CheckDay();
    }
}
