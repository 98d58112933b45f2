namespace Lexora.Configs;

/// <summary>The tasks of the day and the days before. A day key is the number of a day, 0 none.</summary>
public sealed class DailyGoalsSaveState
{
    [AnyValue] public int currentSegmentId = 1;
    public int lastDayKey;
    public int unlockDayKey;
    public int loggedInDaysSinceUnlock;
    public int completedCount;
    public int lifetimeCompletedTotal;
    public bool rewardClaimed;
    public List<int> perTaskProgress = [];
    public int successStreakDays;
    public int failureStreakDays;

    /// <summary>Days whose goals were all reached, and those of them that were paid: a later day may come from another device before that.</summary>
    public List<int> reachedDays = [];
    public List<int> paidDays = [];
    public bool isFTUECompleted;
    public bool isSplashFTUECompleted;

    /// <summary>What was done on an earlier day says nothing about today's tasks: of two days only the later one counts.</summary>
    public DailyGoalsSaveState Merge(DailyGoalsSaveState? other)
    {
        if (other == null || ReferenceEquals(this, other))
        {
            return this;
        }

        // A player who rose or fell since the other copy was made doesn't go back.
        var isAhead = lastDayKey > other.lastDayKey && unlockDayKey > 0;
        if (other.lastDayKey > lastDayKey)
        {
            (successStreakDays, failureStreakDays) = (other.successStreakDays, other.failureStreakDays);
            (completedCount, rewardClaimed, perTaskProgress) = (other.completedCount, other.rewardClaimed, [.. other.perTaskProgress]);
            loggedInDaysSinceUnlock = Math.Max(loggedInDaysSinceUnlock, other.loggedInDaysSinceUnlock);
            unlockDayKey = unlockDayKey == 0 || other.unlockDayKey == 0
                ? Math.Max(unlockDayKey, other.unlockDayKey)
                : Math.Min(unlockDayKey, other.unlockDayKey);
        }
        else if (other.lastDayKey == lastDayKey)
        {
            completedCount = Math.Max(completedCount, other.completedCount);
            rewardClaimed |= other.rewardClaimed;
            var tasks = Math.Max(perTaskProgress.Count, other.perTaskProgress.Count);
            perTaskProgress = [.. Enumerable.Range(0, tasks)
                .Select(task => Math.Max(perTaskProgress.ElementAtOrDefault(task), other.perTaskProgress.ElementAtOrDefault(task)))];
        }

        if (!isAhead)
        {
            currentSegmentId = other.currentSegmentId != 0 ? other.currentSegmentId : currentSegmentId;
            successStreakDays = Math.Max(successStreakDays, other.successStreakDays);
            failureStreakDays = Math.Max(failureStreakDays, other.failureStreakDays);
        }

        FieldMerge.Unite(reachedDays, other.reachedDays);
        FieldMerge.Unite(paidDays, other.paidDays);
        return FieldMerge.Merge(
            this,
            other,
            nameof(currentSegmentId), nameof(successStreakDays), nameof(failureStreakDays), nameof(unlockDayKey), nameof(loggedInDaysSinceUnlock),
            nameof(completedCount), nameof(rewardClaimed), nameof(perTaskProgress), nameof(reachedDays), nameof(paidDays));
    }
}
