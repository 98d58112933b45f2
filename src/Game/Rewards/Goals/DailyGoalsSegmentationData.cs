namespace Lexora.DailyGoals;

/// <summary>
/// The goals of the ten-day cycle for each player segment, and the rules for moving between segments.
/// </summary>
public sealed class DailyGoalsSegmentationData
{
    public List<SegmentRule> segments = [];
    public List<DayEntry> days = [];

    public DaySegment? GetDaySegment(int dayIndex, int segmentId) =>
        days.Find(day => day.dayIndex == dayIndex)?.segments.Find(segment => segment.segmentId == segmentId);

    public SegmentRule? GetSegment(int segmentId) => segments.Find(segment => segment.id == segmentId);

    public int GetDefaultSegmentId(bool isPaid) => segments.Find(segment => segment.isPaid == isPaid)?.id ?? 1;
}

/// <summary>
/// Rules of a player segment. After a number of failed or successful days in a row, players move to an easier or harder
/// segment. If this number is 0, they stay.
/// </summary>
public sealed class SegmentRule
{
    public int id;
    public string name = "";
    public bool isPaid;
    public int failDaysToDown;
    public int completeDaysToUp;

    /// <summary>Percentage of each goal that players must reach for a day to count as successful.</summary>
    public int percentCompleteToCountAsComplete = 100;
}

/// <summary>One day in the ten-day cycle of daily goals.</summary>
public sealed class DayEntry
{
    public int dayIndex;
    public List<DaySegment> segments = [];
}

/// <summary>Goals and reward of a day for one player segment.</summary>
public sealed class DaySegment
{
    public int segmentId;
    public int hintReward = 1;
    public List<DailyGoalTask> tasks = [];
}

/// <summary>One daily goal.</summary>
public sealed record DailyGoalTask(DailyGoalType type, int target);
