namespace Lexora.DailyGoals;

/// <content>Actions of the debug panel.</content>
public sealed partial class DailyGoalsManager
{
    public void CompleteTasks(int percent)
    {
        foreach (var task in _tasks.ToArray())
        {
            SetTaskProgress(task.type, (int)MathF.Ceiling(percent / 100f * task.target));
        }
    }

    /// <summary>
    /// Completes as much of each goal as the player's segment requires. Does nothing if the segment doesn't exist.
    /// </summary>
    public void CompleteTasksToThreshold()
    {
        var segment = SaveManager.DailyGoalsCurrentSegmentId;
        if (Table.GetSegment(segment) == null)
        {
            Log.Info($"[DailyGoalsDebug] No segment rule for id={segment}; aborting threshold completion.");
            return;
        }

        CompleteTasks(SuccessThresholdPercent);
    }

    public void ResetDaily()
    {
        SaveManager.DailyGoalsPerTaskProgress = [.. _tasks.Select(static _ => 0)];
        SaveManager.DailyGoalsCompletedCount = 0;
        SetRewardClaimed(false);
    }

    /// <summary>Switches to another player segment and its goals.</summary>
    [Unused]
    public void SetSegment(int id)
    {
        SaveManager.DailyGoalsCurrentSegmentId = id;
        FillTasksFor(SaveManager.DailyGoalsLastDayKey);
        OnNewDay?.Invoke();
    }

    /// <summary>
    /// Simulates a new day: evaluates the current day's goals as if the day were over, and restarts them without
    /// progress.
    /// </summary>
    public void ForceNewDay()
    {
        EvaluateAndAdvanceSegment();
        StartDay(SaveManager.DailyGoalsLastDayKey);
        OnNewDay?.Invoke();
    }
}
