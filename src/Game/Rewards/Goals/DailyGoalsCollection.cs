using System.Text.Json.Serialization;

namespace Lexora.DailyGoals;

/// <summary>The table of daily goals, with one row per day and player segment.</summary>
public sealed class DailyGoalsCollection : AbstractConfig
{
    public List<DailyGoalEntry> items = [];

    [JsonIgnore]
    private DailyGoalsSegmentationData? segmentationData;

    public IReadOnlyList<DailyGoalEntry> Items => items;

    protected override bool IsAllOrNothing => true;

    public DailyGoalsSegmentationData GetSegmentationData() => segmentationData ?? RebuildSegmentation();

    public override void ApplyJson(string json) => ApplyJson<List<DailyGoalEntry>>(json, rows =>
        {
            foreach (var row in rows.Where(static row => row.rewards.Length > 0))
            {
                try
                {
                    row.parsedRewards = JsonRecord.Read<DailyGoalRewards>(row.rewards);
                }
                catch (JsonException exception)
                {
                    row.parsedRewards = null;
                    LogService.LogError(
                        $"[DailyGoals] Error parsing rewards for day={row.day} id={row.id}: {exception.Message}"
                    );
                }
            }

            items = rows;

            // Discard the cached goals. They are rebuilt from the new rows on demand.
            segmentationData = null;
        });

    /// <summary>
    /// Groups the rows of the table by player segment and day. The rules of a segment are taken from its first row.
    /// </summary>
    public DailyGoalsSegmentationData RebuildSegmentation() =>
        segmentationData = new()
        {
            segments =
            [
                .. items
                    .GroupBy(static row => row.Segment)
                    .OrderBy(static segment => segment.Key)
                    .Select(static segment => new SegmentRule
                    {
                        id = segment.Key,
                        name = segment.Key < 100 ? $"Seg. {segment.Key}" : $"Paid {segment.Key - 100}",
                        isPaid = segment.Key >= 100,
                        failDaysToDown = segment.First().failToMoveDown,
                        completeDaysToUp = segment.First().completesToMoveUp,
                        percentCompleteToCountAsComplete = (int)MathF.Round(segment.First().goalsPercent * 100),
                    }),
            ],
            days =
            [
                .. items
                    .GroupBy(static row => row.day)
                    .OrderBy(static day => day.Key)
                    .Select(static day => new DayEntry
                    {
                        dayIndex = day.Key,
                        segments =
                        [
                            .. day.Select(static row => new DaySegment
                            {
                                segmentId = row.Segment,
                                hintReward = row.parsedRewards?.hintReward ?? 1,
                                tasks = BuildTasks(row),
                            }),
                        ],
                    }),
            ],
        };

    public static List<DailyGoalTask> BuildTasks(DailyGoalEntry row)
    {
        List<DailyGoalTask> all =
        [
            new(DailyGoalType.Levels, row.levels),
            new(DailyGoalType.TimeSeconds, row.timeSeconds),
            new(DailyGoalType.Pictures, row.pictures),
            new(DailyGoalType.Categories, row.categories),
            new(DailyGoalType.HardLevels, row.hardLevels),
            new(DailyGoalType.UseHints, row.useHints),
        ];
        return all.FindAll(static task => task.target > 0);
    }
}

/// <summary>
/// The daily goals of one day for one player segment. Goals with a target of 0 don't exist on that day.
/// </summary>
public sealed class DailyGoalEntry
{
    public string id = "";

    /// <summary>
    /// Number of the player segment. Segments from 100 on are for players who have purchased something.
    /// </summary>
    public string segmentId = "";

    /// <summary>Number of the day in the ten-day cycle of daily goals, starting at 1.</summary>
    public int day;
    public int levels;
    public int hardLevels;
    public int useHints;
    public int categories;
    public int pictures;
    public int timeSeconds;
    public int failToMoveDown;
    public int completesToMoveUp;

    /// <summary>
    /// Fraction of each goal that the player must reach for the day to count as successful, such as 0.8.
    /// </summary>
    public float goalsPercent = 1;

    /// <summary>
    /// The rewards as JSON text from the remote table, which is parsed into <see cref="parsedRewards"/>.
    /// </summary>
    public string rewards = "";
    public DailyGoalRewards? parsedRewards;

    internal int Segment => segmentId.TryToInt(out var id) ? id : 0;
}

/// <summary>Rewards for completing all goals of a day.</summary>
public sealed class DailyGoalRewards
{
    public int hintReward = 1;
}
