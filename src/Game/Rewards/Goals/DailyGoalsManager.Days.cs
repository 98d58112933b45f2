namespace Lexora.DailyGoals;

/// <content>Evaluates each day when it ends, and selects the goals of the next one.</content>
public sealed partial class DailyGoalsManager
{
    /// <summary>
    /// Max number of days by which the date may go back, for example because the player has traveled west. A larger
    /// difference means that the clock was wrong before.
    /// </summary>
    private const int MaxDaysBack = 1;

    private static readonly DailyGoalTask[] FallbackTasks =
    [
        new(DailyGoalType.Levels, 3),
        new(DailyGoalType.TimeSeconds, 1200),
        new(DailyGoalType.UseHints, 1),
    ];

    /// <summary>Percentage of each goal that the player must reach for the day to count as successful.</summary>
    public int SuccessThresholdPercent =>
        Math.Clamp(
            Table.GetSegment(SaveManager.DailyGoalsCurrentSegmentId)?.percentCompleteToCountAsComplete ?? 100,
            0,
            100
        );

    /// <summary>
    /// Grants the pending rewards of past days. If a new day has started, ends the previous one and switches to today's
    /// goals.
    /// </summary>
    public void HandleNewDay()
    {
        foreach (var day in PendingRewardDays.ToArray())
        {
            FillTasksFor(day);
            UnseenReward += GrantReward(day);
        }

        var last = SaveManager.DailyGoalsLastDayKey;
        var today = DailyGoalsTimerService.ComputeDayKey(DailyGoalsTimerService.Today);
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
                // Grant the reward although the current goals aren't complete. The player had completed all goals of
                // this day before a sync with another device replaced them.
                UnseenReward += GrantReward(last);
            }

            SwitchToDay(today, last);
        }

        timer.RememberDay();
        DailyGoalsAnalytics.SetUserPropertiesOnInitOrDayChange();
        OnNewDay?.Invoke();
    }

    /// <summary>Starts the ten-day cycle if the daily goals are unlocked and it hasn't started yet.</summary>
    public void Unlock()
    {
        if (IsUnlocked && SaveManager.DailyGoalsUnlockDayKey == 0)
        {
            SaveManager.DailyGoalsUnlockDayKey = SaveManager.DailyGoalsLastDayKey;
            SaveManager.DailyGoalsLoggedInDaysSinceUnlock = 1;
        }
    }

    /// <summary>
    /// Switches to today's goals. If the player already had them before a wrong clock changed the date, restores their
    /// progress.
    /// </summary>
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

        Log.Info(
            $"[DailyGoalsSeg][QA] Start evaluation: lastDayKey={last} todayKey={today} currentSegment={SaveManager.DailyGoalsCurrentSegmentId} "
                + $"tasks={_tasks.Count} migratePending={SaveManager.DailyGoalsUsePaidSegment}"
        );

        // Migrate first, so that the rules of the paid segment apply to the day that has ended.
        MigrateToPaidSegment();
        if (last > 0 && today > last)
        {
            EvaluateAndAdvanceSegment();
        }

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
        LogGoals(dayKey);
        SaveManager.DailyGoalsCompletedCount = 0;
        SaveManager.DailyGoalsRewardClaimed = SaveManager.DailyGoalsPaidDays.Contains(dayKey);
        SaveManager.DailyGoalsPerTaskProgress = [.. _tasks.Select(static _ => 0)];
        if (SaveManager.DailyGoalsUnlockDayKey > 0)
        {
            SaveManager.DailyGoalsLoggedInDaysSinceUnlock++;
        }

        Unlock();
    }

    /// <summary>Returns the goals and reward of a day.</summary>
    /// <param name="unlocked">Key of the day on which the player's cycle started.</param>
    /// <param name="segment">The player's segment, or 0 for the default one.</param>
    public static (DailyGoalTask[] Tasks, int HintReward) FindGoals(int dayKey, int unlocked, int segment)
    {
        var day = Table.GetDaySegment(
            DailyGoalsTimerService.CalculateDayIndex(dayKey, unlocked),
            ResolveSegment(segment)
        );
        DailyGoalTask[] tasks = [.. (day?.tasks ?? []).Where(IsTaskAvailable)];
        if (tasks.Length == 0)
        {
            Log.Error("[DailyGoalsData][DEV] No Task found, using dummy task");
            tasks = [.. FallbackTasks.Where(IsTaskAvailable)];
        }

        return (tasks, Math.Max(1, day?.hintReward ?? 1));
    }

    private static int ResolveSegment(int segment) =>
        segment > 0 ? segment : Table.GetDefaultSegmentId(SaveManager.DailyGoalsUsePaidSegment);

    private void LogGoals(int dayKey)
    {
        var saved = SaveManager.DailyGoalsCurrentSegmentId;
        var segment = ResolveSegment(saved);
        var dayIndex = DailyGoalsTimerService.CalculateDayIndex(dayKey, SaveManager.DailyGoalsUnlockDayKey);
        Log.Info($"[DailyGoalsData][DEV] BuildTodayData: dayIndex={dayIndex}, cfgPresent=True");
        Log.Info(
            $"[DailyGoalsData][DEV] Segment selection: saved={saved} -> using={segment} (isPaid={SaveManager.DailyGoalsUsePaidSegment})"
        );
        if (Table.GetDaySegment(dayIndex, segment) is { } day)
        {
            Log.Info(
                $"[DailyGoalsData][DEV] Day segment found: hintRewardRaw={day.hintReward} -> hintReward={HintReward}, tasks={_tasks.Count}"
            );
        }

        foreach (var (index, task) in _tasks.Index())
        {
            Log.Info($"[DailyGoalsData][QA] Task[{index}] type={task.type} target={task.target}");
        }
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

    /// <summary>Whether the feature that a goal counts is enabled.</summary>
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

    /// <summary>
    /// Moves the player to a harder segment after enough successful days in a row, or to an easier one after enough
    /// failures.
    /// </summary>
    private void EvaluateAndAdvanceSegment()
    {
        var segment = SaveManager.DailyGoalsCurrentSegmentId;
        if (Table.GetSegment(segment) is not { } rule)
        {
            Log.Info($"[DailyGoalsSeg][DEV] No segment rule for id={segment}. Aborting.");
            return;
        }

        Log.Info(
            $"[DailyGoalsSeg][DEV] Segment(id={rule.id}, paid={rule.isPaid}) threshold={SuccessThresholdPercent}% taskCount={_tasks.Count}"
        );
        var isGood = _tasks.Index().Count(task => IsSuccessful(task.Index, task.Item)) == _tasks.Count;
        var successes = isGood ? SaveManager.DailyGoalsSuccessStreakDays + 1 : 0;
        var failures = isGood ? 0 : SaveManager.DailyGoalsFailureStreakDays + 1;
        Log.Info(
            isGood
                ? $"[DailyGoalsSeg][QA] Success day. SuccessStreak {successes - 1} -> {successes}, FailureStreak reset to 0"
                : $"[DailyGoalsSeg][QA] Failure day. FailureStreak {failures - 1} -> {failures}, SuccessStreak reset to 0"
        );
        var direction =
            rule.completeDaysToUp > 0 && successes >= rule.completeDaysToUp ? 1
            : rule.failDaysToDown > 0 && failures >= rule.failDaysToDown ? -1
            : 0;
        if (direction == 0)
        {
            SaveManager.DailyGoalsSuccessStreakDays = successes;
            SaveManager.DailyGoalsFailureStreakDays = failures;
            Log.Info(
                $"[DailyGoalsSeg][DEV] Segment unchanged: id={rule.id} Up Progress = {successes}/{rule.completeDaysToUp}, "
                    + $"Down Progress = {failures}/{rule.failDaysToDown}"
            );
        }
        else
        {
            var next = GetAdjacentSegmentId(rule, direction);
            SaveManager.DailyGoalsSuccessStreakDays = 0;
            SaveManager.DailyGoalsFailureStreakDays = 0;
            SaveManager.DailyGoalsCurrentSegmentId = next;
            Log.Info(
                direction > 0
                    ? $"[DailyGoalsSeg][QA] Rank UP: {rule.id} -> {next} (after {successes} success days)"
                    : $"[DailyGoalsSeg][QA] Rank DOWN: {rule.id} -> {next} (after {failures} fail days)"
            );
        }

        Log.Info(
            $"[DailyGoalsSeg][QA] Evaluation complete. Segment: {rule.id} -> {SaveManager.DailyGoalsCurrentSegmentId}"
        );
    }

    /// <summary>Whether enough of a goal is reached for the day to count as successful.</summary>
    private bool IsSuccessful(int index, DailyGoalTask task)
    {
        var target = Math.Max(1, task.target);
        var percent = MathF.Round(100f * GetProgress(index) / target);
        var isSuccessful = percent >= SuccessThresholdPercent;
        Log.Info(
            $"[DailyGoalsSeg][DEV] Task[{index}] type={task.type} progress={GetProgress(index)}/{target} "
                + $"=> {percent}% >= {SuccessThresholdPercent}% ? {isSuccessful}"
        );
        return isSuccessful;
    }

    /// <summary>
    /// Returns the next harder or easier segment, depending on the direction. Paying and non-paying players have
    /// separate segments. Returns the current segment if it is already the hardest or easiest one.
    /// </summary>
    private static int GetAdjacentSegmentId(SegmentRule rule, int direction)
    {
        var group = Table.segments.FindAll(other => other.isPaid == rule.isPaid);
        return group[Math.Clamp(group.IndexOf(rule) + direction, 0, group.Count - 1)].id;
    }

    /// <summary>
    /// Moves players who have purchased something to the first paid segment, unless they are already in a paid one.
    /// </summary>
    private static void MigrateToPaidSegment()
    {
        if (
            SaveManager.DailyGoalsUsePaidSegment
            && Table.GetSegment(SaveManager.DailyGoalsCurrentSegmentId) is not { isPaid: true }
            && Table.segments.Find(static segment => segment.isPaid) is { } paid
        )
        {
            SaveManager.DailyGoalsCurrentSegmentId = paid.id;
            Log.Info($"[DailyGoalsSeg][DEV] Migrated to paid segment id={paid.id}");
        }
    }
}
