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

    public void ResetDaily()
    {
        SaveManager.DailyGoalsPerTaskProgress = [.. _tasks.Select(static _ => 0)];
        SaveManager.DailyGoalsCompletedCount = 0;
        SetRewardClaimed(false);
    }

    /// <summary>Switches to another player segment and its goals.</summary>
    public void SetSegment(int id)
    {
        SaveManager.DailyGoalsCurrentSegmentId = id;
        FillTasksFor(SaveManager.DailyGoalsLastDayKey);
        OnNewDay?.Invoke();
    }

    /// <summary>Evaluates the current day as if it were over, and restarts it.</summary>
    public void ForceNewDay()
    {
        EvaluateAndAdvanceSegment();
        StartDay(SaveManager.DailyGoalsLastDayKey);
        OnNewDay?.Invoke();
    }
}
