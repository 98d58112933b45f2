namespace Lexora.Configs;

/// <summary>The tasks of the day and the days before. A day key is the number of a day, 0 none.</summary>
public sealed class DailyGoalsSaveState
{
    /// <summary>So many other days are remembered.</summary>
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

    /// <summary>Days whose goals were all reached, and those of them that were paid: a later day may come from another device before that.</summary>
    public List<int> reachedDays = [];
    public List<int> paidDays = [];
    public bool isFTUECompleted;
    public bool isSplashFTUECompleted;

    /// <summary>Days as they were left, with all that says how far the player had come. After a clock was wrong, one of them goes on.</summary>
    public List<DailyGoalsSaveState> otherDays = [];

    /// <summary>Sets the day in play aside, and tells how another one was left; none when that is new.</summary>
    public DailyGoalsSaveState? ArchiveAndFindDay(int dayKey)
    {
        var known = otherDays.Find(day => day.lastDayKey == dayKey);
        ArchiveDay(this);
        return known;
    }

    /// <summary>Goes on with a day as it was left, as if the ones since then had not been.</summary>
    public void RestoreDay(DailyGoalsSaveState day)
    {
        var unlocked = EarlierOf(unlockDayKey > day.lastDayKey ? 0 : unlockDayKey, day.unlockDayKey);
        perTaskProgress = day.ProgressFor(unlocked, day.currentSegmentId);
        (lastDayKey, unlockDayKey, currentSegmentId) = (day.lastDayKey, unlocked, day.currentSegmentId);
        (successStreakDays, failureStreakDays, loggedInDaysSinceUnlock) = (
            day.successStreakDays,
            day.failureStreakDays,
            day.loggedInDaysSinceUnlock
        );
        (completedCount, rewardClaimed) = (day.completedCount, day.rewardClaimed || paidDays.Contains(day.lastDayKey));
    }

    /// <summary>
    /// What was done on an earlier day says nothing about today's tasks: of two days only the later one counts, and the other is set
    /// aside. Both devices have the same tasks from then on, those of the earlier unlocking.
    /// </summary>
    public DailyGoalsSaveState Merge(DailyGoalsSaveState? other)
    {
        if (other == null || ReferenceEquals(this, other))
        {
            return this;
        }

        // A player who rose or fell since the other copy was made doesn't go back.
        var isAhead = lastDayKey > other.lastDayKey && unlockDayKey > 0;
        var unlocked = EarlierOf(unlockDayKey, other.unlockDayKey);
        var segment = isAhead || other.currentSegmentId == 0 ? currentSegmentId : other.currentSegmentId;
        var (mine, others) = (ProgressFor(unlocked, segment), other.ProgressFor(unlocked, segment));
        if (other.lastDayKey > lastDayKey)
        {
            ArchiveDay(this);
            (successStreakDays, failureStreakDays) = (other.successStreakDays, other.failureStreakDays);
            (completedCount, rewardClaimed, perTaskProgress) = (other.completedCount, other.rewardClaimed, others);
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

        (unlockDayKey, currentSegmentId) = (unlocked, segment);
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

        // A device with a fast clock may have paid this day already.
        rewardClaimed |= paidDays.Contains(lastDayKey);
        return this;
    }

    /// <summary>What was done on this day, in the order of the tasks that it has for players of this kind and unlocking.</summary>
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

    /// <summary>0 is none.</summary>
    private static int EarlierOf(int day, int other) =>
        day == 0 || other == 0 ? Math.Max(day, other) : Math.Min(day, other);

    private static List<int> MergeProgress(List<int> mine, List<int> others) =>
        [
            .. Enumerable
                .Range(0, Math.Max(mine.Count, others.Count))
                .Select(task => Math.Max(mine.ElementAtOrDefault(task), others.ElementAtOrDefault(task))),
        ];

    /// <summary>Remembers a day as it was left. Where both copies know of it, the better result counts.</summary>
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
