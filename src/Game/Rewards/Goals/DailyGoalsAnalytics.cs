/*
 * Reports daily goals as user properties, and completed goals and panel taps as events. The values
 * are read from DailyGoalsManager and SaveManager at the time of the call, not passed in, so
 * callers must update that state before they report it.
 */
namespace Lexora.DailyGoals;

/// <summary>Analytics for the daily goals.</summary>
public static class DailyGoalsAnalytics
{
    private static DailyGoalsManager Manager => DailyGoalsManager.Instance;

    /// <summary>
    /// Sends the full set of properties, including the segment, which the progress and completion
    /// methods below leave out.
    /// </summary>
    public static void SetUserPropertiesOnInitOrDayChange()
    {
        SetIsUnlocked(Manager.IsUnlocked);
        UpdateUserPropertiesOnProgressChanged();
        Numbers.SendUserProperty(
            UserPropertyKeys.DAILY_GOALS_COMPLETED_TOTAL,
            SaveManager.DailyGoalsLifetimeCompletedTotal
        );
        Numbers.SendUserProperty(UserPropertyKeys.DAILY_GOALS_SEGMENT, GetCurrentSegmentName());
    }

    public static void SetIsUnlocked(bool isUnlocked) =>
        Numbers.SendUserProperty(UserPropertyKeys.DAILY_GOALS_AVAILABLE, isUnlocked);

    public static void UpdateUserPropertiesOnProgressChanged() =>
        Numbers.SendUserProperty(UserPropertyKeys.DAILY_GOALS_COMPLETED_CURRENT_DAY, Manager.CompletedCount);

    /// <summary>Reports a completed goal.</summary>
    /// <param name="goal">Number of the goal on that day, starting at 1.</param>
    public static void TaskCompleted(int goal)
    {
        // Only the goal that completes the day reports the hints: with three goals, the first two
        // send 0 and the third sends HintReward. This works only if CompletedCount already
        // includes the goal being reported.
        var hints = Manager.CompletedCount == Manager.Tasks.Count ? Manager.HintReward : 0;
        AnalyticsHelpers.Send<DailyGoalCompletedAnalyticsEvent, DailyGoalCompletedEventData>(() =>
            new(goal, Manager.DayIndex, hints)
        );
        Numbers.SendUserProperty(
            UserPropertyKeys.DAILY_GOALS_COMPLETED_TOTAL,
            SaveManager.DailyGoalsLifetimeCompletedTotal
        );
    }

    public static void SendPanelTapped(bool open) =>
        AnalyticsHelpers.Send<DailyGoalPanelTappedAnalyticsEvent, DailyGoalPanelTappedEventData>(() =>
            new(open ? DailyGoalPanelTappedEventData.OPEN : DailyGoalPanelTappedEventData.CLOSE, Manager.DayIndex)
        );

    private static string GetCurrentSegmentName()
    {
        // The name comes from the current table, such as "Seg. 3" for id 3. If the table has no
        // such segment, the bare number is sent.
        var id = SaveManager.DailyGoalsCurrentSegmentId;
        return ConfigController.Instance.GetConfig<DailyGoalsCollection>().GetSegmentationData().GetSegment(id)?.name
            ?? $"{id}";
    }
}
