/*
 * Holds the counters of a level, keeps its start time as text behind a DateTime property, and
 * merges itself with another copy.
 */
namespace Lexora.Configs;

/// <summary>Statistics of the current level.</summary>
public sealed class LevelStatistics
{
    public int levelAttempts;
    public int swipesMade;
    public int hintUsed;

    [Unused]
    public int lastTotalCategories = -1;

    [DateText]
    [Unused]
    public string startTime = "";
    public float currentLevelPlayTime;
    public int tooltipUsedTotal;
    public List<string> tooltipNames = [];
    public int colorLevelResetsCount;
    public int outOfEnergyAdsWatchedInLevelAttempt;
    public int outOfEnergyInLevel;
    public int energySpentInLevelAttempt;
    public int energyAddedInLevelAttempt;

    /// <summary>Start time of the level (UTC), or the current time if it is unknown.</summary>
    public DateTime StartTime
    {
        // DateTime.MinValue stands for an unknown start. The current time is then returned but not
        // stored, so later reads give later times.
        get => SavedDate.Read(startTime) is var date && date == DateTime.MinValue ? Clock.UtcNow : date;
        set => startTime = SavedDate.Write(value);
    }

    /// <summary>
    /// Changes this instance: lastTotalCategories is taken from the other copy before FieldMerge
    /// runs, or kept if other is null.
    /// </summary>
    public LevelStatistics Merge(LevelStatistics? other)
    {
        lastTotalCategories = other?.lastTotalCategories ?? lastTotalCategories;
        return FieldMerge.Merge(this, other, nameof(lastTotalCategories));
    }
}
