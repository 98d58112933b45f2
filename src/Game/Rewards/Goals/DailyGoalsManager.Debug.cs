namespace Lexora.DailyGoals;

/// <content>For a developer.</content>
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

    /// <summary>Another kind of players, with its goals.</summary>
    public void SetSegment(int id)
    {
        SaveManager.DailyGoalsCurrentSegmentId = id;
        FillTasksFor(SaveManager.DailyGoalsLastDayKey);
        OnNewDay?.Invoke();
    }

    /// <summary>Judges the day in play as if it were over, and begins it anew.</summary>
    public void ForceNewDay()
    {
        EvaluateAndAdvanceSegment();
        StartDay(SaveManager.DailyGoalsLastDayKey);
        OnNewDay?.Invoke();
    }
}
