namespace Lexora.DailyGoals;

/// <summary>The goals of ten days for each kind of player, and how players pass from one kind to the next.</summary>
public sealed class DailyGoalsSegmentationData
{
    public List<SegmentRule> segments = [];
    public List<DayEntry> days = [];

    public DaySegment? GetDaySegment(int dayIndex, int segmentId) =>
        days.Find(day => day.dayIndex == dayIndex)?.segments.Find(segment => segment.segmentId == segmentId);

    public SegmentRule? GetSegment(int segmentId) => segments.Find(segment => segment.id == segmentId);

    public int GetDefaultSegmentId(bool isPaid) => segments.Find(segment => segment.isPaid == isPaid)?.id ?? 1;
}

/// <summary>A kind of players. After so many days in a row they rise or fall; 0 is never.</summary>
public sealed class SegmentRule
{
    public int id;
    public string name = "";
    public bool isPaid;
    public int failDaysToDown;
    public int completeDaysToUp;

    /// <summary>So much of each goal makes a good day.</summary>
    public int percentCompleteToCountAsComplete = 100;
}

/// <summary>One of the ten days.</summary>
public sealed class DayEntry
{
    public int dayIndex;
    public List<DaySegment> segments = [];
}

/// <summary>The goals of a day for one kind of players, and the hints that they bring.</summary>
public sealed class DaySegment
{
    public int segmentId;
    public int hintReward = 1;
    public List<DailyGoalTask> tasks = [];
}

/// <summary>One goal of a day.</summary>
public sealed record DailyGoalTask(DailyGoalType type, int target);
