namespace Lexora.DailyGoals;

/// <summary>The days as the daily goals count them, by the game's clock.</summary>
public sealed class DailyGoalsTimerService : Component
{
    private const int KeysInYear = 400;

    /// <summary>The goals come again after so many days.</summary>
    private const int Cycle = 10;

    private (int Key, int Last, int Index, int Segment, bool IsAnyOwed) _lastDay;
    private Routine? midnight;

    /// <summary>The day is another one, or its goals are: a copy of the player's progress from elsewhere has come in.</summary>
    public event Action? OnNewDay;

    public static DateTime Today => Now.Date;

    /// <summary>The place of today in the ten days, from 1.</summary>
    public static int DayIndex => CalculateDayIndex(ComputeDayKey(Today));

    /// <summary>Until midnight.</summary>
    public static TimeSpan Remaining => VexDateTime.UntilMidnight(VexDateTime.UtcNow);

    private static (int Key, int Last, int Index, int Segment, bool IsAnyOwed) Day =>
        (
            ComputeDayKey(Today),
            SaveManager.DailyGoalsLastDayKey,
            DayIndex,
            SaveManager.DailyGoalsCurrentSegmentId,
            DailyGoalsManager.PendingRewardDays.Any()
        );

    private static DateTime Now => VexDateTime.Now.ToLocalTime();

    /// <summary>The number of a day; later days have larger ones.</summary>
    public static int ComputeDayKey(DateTime date) => date.Year * KeysInYear + date.DayOfYear;

    /// <summary>Days from one number to another.</summary>
    public static int DaysBetween(int from, int to) => (ToDate(to) - ToDate(from)).Days;

    /// <summary>Counted from the day on which the goals came into the game.</summary>
    public static int CalculateDayIndex(int dayKey) => CalculateDayIndex(dayKey, SaveManager.DailyGoalsUnlockDayKey);

    public static int CalculateDayIndex(int dayKey, int unlocked) =>
        unlocked < 1 || dayKey < unlocked ? 1 : (dayKey - unlocked) % Cycle + 1;

    /// <summary>The goals are those of the day. It is news when anything of this changes.</summary>
    public void RememberDay() => _lastDay = Day;

    protected override void OnEnabled()
    {
        PlayerSave.OnCloudDataSync += CheckDay;
        TimerService.Instance.OnClockChanged += CheckDay;
        midnight = Run(WaitForMidnight);
    }

    protected override void OnDisabled()
    {
        PlayerSave.OnCloudDataSync -= CheckDay;
        TimerService.Instance?.OnClockChanged -= CheckDay;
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
        // A moment too early it would still be the day before.
        const double Moment = 0.01;
        await Frame.Delay(Remaining.TotalSeconds + Moment, Time.Real, token);
        CheckDay();
    }
}
