namespace Lexora.DailyGoals;

/// <content>Each day is judged when it is over, and the next one has goals of its own.</content>
public sealed partial class DailyGoalsManager
{
    /// <summary>Who travels west may meet a day twice. One that lies further ahead came from a clock that was wrong.</summary>
    private const int MaxDaysBack = 1;

    private static readonly DailyGoalTask[] FallbackTasks =
    [
        new(DailyGoalType.Levels, 3),
        new(DailyGoalType.TimeSeconds, 1200),
        new(DailyGoalType.UseHints, 1),
    ];

    /// <summary>So much of each goal makes a good day for this kind of players.</summary>
    public int SuccessThresholdPercent =>
        Math.Clamp(
            Table.GetSegment(SaveManager.DailyGoalsCurrentSegmentId)?.percentCompleteToCountAsComplete ?? 100,
            0,
            100
        );

    /// <summary>Ends the day that was last in play, if that is over, and begins today.</summary>
    public void HandleNewDay()
    {
        foreach (var day in PendingRewardDays.ToArray())
        {
            FillTasksFor(day);
            UnseenReward += GrantReward(day);
        }

        var (last, today) = (
            SaveManager.DailyGoalsLastDayKey,
            DailyGoalsTimerService.ComputeDayKey(DailyGoalsTimerService.Today)
        );
        if (last > 0)
        {
            FillTasksFor(last);
        }

        if (today > last || DailyGoalsTimerService.DaysBetween(today, last) > MaxDaysBack)
        {
            play.AddGameplayTime();
            UnseenReward += ClaimRewardSilently();
            if (!RewardClaimed && last > 0 && SaveManager.DailyGoalsReachedDays.Contains(last))
            {
                // All was reached before another device brought other goals for the same day.
                UnseenReward += GrantReward(last);
            }

            SwitchToDay(today, last);
        }

        timer.RememberDay();
        DailyGoalsAnalytics.SetUserPropertiesOnInitOrDayChange();
        OnNewDay?.Invoke();
    }

    /// <summary>The ten days begin with the day on which the player first sees them.</summary>
    public void Unlock()
    {
        if (IsUnlocked && SaveManager.DailyGoalsUnlockDayKey == 0)
        {
            SaveManager.DailyGoalsUnlockDayKey = SaveManager.DailyGoalsLastDayKey;
            SaveManager.DailyGoalsLoggedInDaysSinceUnlock = 1;
        }
    }

    /// <summary>A day that comes again, and not after the one before it, was left by a clock that was wrong for a while.</summary>
    private void SwitchToDay(int today, int last)
    {
        var goals = PlayerSave.Instance.DailyGoals!;
        var known = goals.ArchiveAndFindDay(today);
        if (known != null && DailyGoalsTimerService.DaysBetween(last, today) != 1)
        {
            goals.RestoreDay(known);
            FillTasksFor(today);
            Unlock();
            PlayerSave.Instance.SaveToCloud();
            return;
        }

        if (last > 0 && today > last)
        {
            EvaluateAndAdvanceSegment();
        }

        MigrateToPaidSegment();
        StartDay(today);
        if (known != null)
        {
            SaveManager.DailyGoalsPerTaskProgress = known.ProgressFor(goals.unlockDayKey, goals.currentSegmentId);
        }
    }

    private void StartDay(int dayKey)
    {
        SaveManager.DailyGoalsLastDayKey = dayKey;
        FillTasksFor(dayKey);
        (SaveManager.DailyGoalsCompletedCount, SaveManager.DailyGoalsRewardClaimed) = (
            0,
            SaveManager.DailyGoalsPaidDays.Contains(dayKey)
        );
        SaveManager.DailyGoalsPerTaskProgress = [.. _tasks.Select(static _ => 0)];
        if (SaveManager.DailyGoalsUnlockDayKey > 0)
        {
            SaveManager.DailyGoalsLoggedInDaysSinceUnlock++;
        }

        Unlock();
    }

    /// <summary>What a day asks of players of this kind whose ten days began on another.</summary>
    public static (DailyGoalTask[] Tasks, int HintReward) FindGoals(int dayKey, int unlocked, int segment)
    {
        var day = Table.GetDaySegment(
            DailyGoalsTimerService.CalculateDayIndex(dayKey, unlocked),
            segment > 0 ? segment : Table.GetDefaultSegmentId(SaveManager.DailyGoalsUsePaidSegment)
        );
        DailyGoalTask[] tasks = [.. (day?.tasks ?? []).Where(IsTaskAvailable)];
        if (tasks.Length == 0)
        {
            Log.Error("[DailyGoalsData][DEV] No Task found, using dummy task");
            tasks = [.. FallbackTasks.Where(IsTaskAvailable)];
        }

        return (tasks, Math.Max(1, day?.hintReward ?? 1));
    }

    private void FillTasksFor(int dayKey)
    {
        (var tasks, HintReward) = FindGoals(
            dayKey,
            SaveManager.DailyGoalsUnlockDayKey,
            SaveManager.DailyGoalsCurrentSegmentId
        );
        _tasks.Clear();
        _tasks.AddRange(tasks);
    }

    /// <summary>Whether the game has what a task counts.</summary>
    private static bool IsTaskAvailable(DailyGoalTask task)
    {
        var settings = ConfigController.Instance.GetConfig<GameplaySettings>();
        return task.type switch
        {
            DailyGoalType.HardLevels => settings.HardLevelsEnabled,
            DailyGoalType.UseHints => settings.IsHintEnabled,
            _ => true,
        };
    }

    /// <summary>Good days lead up to more goals, and others down.</summary>
    private void EvaluateAndAdvanceSegment()
    {
        if (Table.GetSegment(SaveManager.DailyGoalsCurrentSegmentId) is not { } rule)
        {
            return;
        }

        var isGood = _tasks
            .Index()
            .All(task =>
                MathF.Round(100f * GetProgress(task.Index) / Math.Max(1, task.Item.target)) >= SuccessThresholdPercent
            );
        var (good, bad) = isGood
            ? (SaveManager.DailyGoalsSuccessStreakDays + 1, 0)
            : (0, SaveManager.DailyGoalsFailureStreakDays + 1);
        var direction =
            rule.completeDaysToUp > 0 && good >= rule.completeDaysToUp ? 1
            : rule.failDaysToDown > 0 && bad >= rule.failDaysToDown ? -1
            : 0;
        (SaveManager.DailyGoalsSuccessStreakDays, SaveManager.DailyGoalsFailureStreakDays) =
            direction == 0 ? (good, bad) : (0, 0);
        if (direction != 0)
        {
            SaveManager.DailyGoalsCurrentSegmentId = GetAdjacentSegmentId(rule, direction);
        }

        Log.Info(
            $"[DailyGoalsSeg][QA] {(isGood ? "Success" : "Failure")} day. Segment: {rule.id} -> {SaveManager.DailyGoalsCurrentSegmentId}"
        );
    }

    /// <summary>The next kind of players of the same sort; the same one at the end.</summary>
    private static int GetAdjacentSegmentId(SegmentRule rule, int direction)
    {
        var sort = Table.segments.FindAll(other => other.isPaid == rule.isPaid);
        return sort[Math.Clamp(sort.IndexOf(rule) + direction, 0, sort.Count - 1)].id;
    }

    /// <summary>Whoever has bought something has goals of another sort.</summary>
    private static void MigrateToPaidSegment()
    {
        if (
            SaveManager.DailyGoalsUsePaidSegment
            && Table.GetSegment(SaveManager.DailyGoalsCurrentSegmentId) is not { isPaid: true }
            && Table.segments.Find(static segment => segment.isPaid) is { } paid
        )
        {
            SaveManager.DailyGoalsCurrentSegmentId = paid.id;
        }
    }
}
