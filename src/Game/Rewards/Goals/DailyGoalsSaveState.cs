namespace Lexora.Configs;

/// <summary>
/// Saved state of the daily goals. Days are stored as keys (see DailyGoalsTimerService); 0 means none.
/// </summary>
public sealed class DailyGoalsSaveState
{
    /// <summary>Max number of earlier days that are kept.</summary>
    private const int MaxArchivedDays = 9;

    [SkipValidation]
    public int currentSegmentId = 1;
    public int lastDayKey;
    public int unlockDayKey;
    public int loggedInDaysSinceUnlock;
    public int completedCount;
    public int lifetimeCompletedTotal;
    public bool rewardClaimed;
    public List<int> perTaskProgress = [];
    public int successStreakDays;
    public int failureStreakDays;

    /// <summary>
    /// Days on which all goals were completed. Kept separately from <see cref="paidDays"/>, because a sync with another
    /// device can replace the current day before its reward is granted.
    /// </summary>
    public List<int> reachedDays = [];
    public List<int> paidDays = [];
    public bool isFTUECompleted;
    public bool isSplashFTUECompleted;

    /// <summary>
    /// Earlier days with their progress. If a wrong clock makes the game switch to another date, the progress of the
    /// correct day is restored from here later.
    /// </summary>
    public List<DailyGoalsSaveState> otherDays = [];

    /// <summary>
    /// Archives the current day. Returns the archived state of the day with the given key, or null if there is none.
    /// </summary>
    public DailyGoalsSaveState? ArchiveAndFindDay(int dayKey)
    {
        var known = otherDays.Find(day => day.lastDayKey == dayKey);
        ArchiveDay(this);
        return known;
    }

    /// <summary>Makes an archived day the current one again, with the progress and streaks that it had.</summary>
    public void RestoreDay(DailyGoalsSaveState day)
    {
        var unlocked = EarlierOf(unlockDayKey > day.lastDayKey ? 0 : unlockDayKey, day.unlockDayKey);
        perTaskProgress = day.ProgressFor(unlocked, day.currentSegmentId);
        lastDayKey = day.lastDayKey;
        unlockDayKey = unlocked;
        currentSegmentId = day.currentSegmentId;
        successStreakDays = day.successStreakDays;
        failureStreakDays = day.failureStreakDays;
        loggedInDaysSinceUnlock = day.loggedInDaysSinceUnlock;
        completedCount = day.completedCount;
        rewardClaimed = day.rewardClaimed || paidDays.Contains(day.lastDayKey);
    }

    /// <summary>
    /// Merges another copy. If the copies are from different days, the later day stays current and the other one is
    /// archived. Afterwards both devices have the same goals, based on the earlier unlock day.
    /// </summary>
    public DailyGoalsSaveState Merge(DailyGoalsSaveState? other)
    {
        if (other == null || ReferenceEquals(this, other))
        {
            return this;
        }

        // Keep the segment and streaks of the later day. They already reflect the player's success on the earlier day.
        var isAhead = lastDayKey > other.lastDayKey && unlockDayKey > 0;
        var unlocked = EarlierOf(unlockDayKey, other.unlockDayKey);
        var segment = isAhead || other.currentSegmentId == 0 ? currentSegmentId : other.currentSegmentId;
        var mine = ProgressFor(unlocked, segment);
        var others = other.ProgressFor(unlocked, segment);
        if (other.lastDayKey > lastDayKey)
        {
            ArchiveDay(this);
            successStreakDays = other.successStreakDays;
            failureStreakDays = other.failureStreakDays;
            completedCount = other.completedCount;
            rewardClaimed = other.rewardClaimed;
            perTaskProgress = others;
            loggedInDaysSinceUnlock = Math.Max(loggedInDaysSinceUnlock, other.loggedInDaysSinceUnlock);
        }
        else if (other.lastDayKey == lastDayKey)
        {
            completedCount = Math.Max(completedCount, other.completedCount);
            rewardClaimed |= other.rewardClaimed;
            perTaskProgress = MergeProgress(mine, others);
        }
        else
        {
            ArchiveDay(other);
            perTaskProgress = mine;
        }

        if (!isAhead)
        {
            successStreakDays = Math.Max(successStreakDays, other.successStreakDays);
            failureStreakDays = Math.Max(failureStreakDays, other.failureStreakDays);
        }

        unlockDayKey = unlocked;
        currentSegmentId = segment;
        other.otherDays.ForEach(ArchiveDay);
        FieldMerge.AddMissing(reachedDays, other.reachedDays);
        FieldMerge.AddMissing(paidDays, other.paidDays);
        FieldMerge.Join(
            this,
            other,
            nameof(currentSegmentId),
            nameof(successStreakDays),
            nameof(failureStreakDays),
            nameof(unlockDayKey),
            nameof(loggedInDaysSinceUnlock),
            nameof(completedCount),
            nameof(rewardClaimed),
            nameof(perTaskProgress),
            nameof(reachedDays),
            nameof(paidDays),
            nameof(otherDays)
        );

        // Don't grant the current day's reward again if a device with a fast clock has already granted it.
        rewardClaimed |= paidDays.Contains(lastDayKey);
        return this;
    }

    /// <summary>
    /// Returns the progress on the current day's goals for a player with the given unlock day and segment. Such a
    /// player can have other goals, so the progress is matched by goal type.
    /// </summary>
    public List<int> ProgressFor(int unlocked, int segment)
    {
        if (
            (unlocked, segment) == (unlockDayKey, currentSegmentId)
            || perTaskProgress.TrueForAll(static done => done == 0)
        )
        {
            return [.. perTaskProgress];
        }

        var previous = DailyGoalsManager.FindGoals(lastDayKey, unlockDayKey, currentSegmentId).Tasks;
        return
        [
            .. DailyGoalsManager
                .FindGoals(lastDayKey, unlocked, segment)
                .Tasks.Select(task =>
                    perTaskProgress.ElementAtOrDefault(Array.FindIndex(previous, other => other.type == task.type))
                ),
        ];
    }

    /// <summary>Returns the earlier of two days. A day of 0 is ignored, because it means that there is none.</summary>
    private static int EarlierOf(int day, int other) =>
        day == 0 || other == 0 ? Math.Max(day, other) : Math.Min(day, other);

    private static List<int> MergeProgress(List<int> mine, List<int> others) =>
        [
            .. Enumerable
                .Range(0, Math.Max(mine.Count, others.Count))
                .Select(task => Math.Max(mine.ElementAtOrDefault(task), others.ElementAtOrDefault(task))),
        ];

    /// <summary>Archives a day. If it was archived before, the better progress counts.</summary>
    private void ArchiveDay(DailyGoalsSaveState day)
    {
        if (day.lastDayKey is 0)
        {
            return;
        }

        var copy = new DailyGoalsSaveState();
        FieldMerge.Take(
            copy,
            day,
            nameof(reachedDays),
            nameof(paidDays),
            nameof(otherDays),
            nameof(lifetimeCompletedTotal),
            nameof(isFTUECompleted),
            nameof(isSplashFTUECompleted)
        );
        if (otherDays.Find(known => known.lastDayKey == day.lastDayKey) is { } known)
        {
            copy.perTaskProgress = MergeProgress(
                copy.perTaskProgress,
                known.ProgressFor(copy.unlockDayKey, copy.currentSegmentId)
            );
            copy.rewardClaimed |= known.rewardClaimed;
            otherDays.Remove(known);
        }

        otherDays = [.. otherDays.Append(copy).TakeLast(MaxArchivedDays)];
    }
}
