namespace Lexora.Services;

/// <summary>Debug options for the daily goals.</summary>
public sealed class DailyGoalsDebugOptions : IDebugOptions
{
    private const string Info = "Daily Goals/Info";
    private const string Actions = "Daily Goals/Actions";

    private static DailyGoalsManager Goals => DailyGoalsManager.Instance;

    public IEnumerable<DebugOption> Options =>
        [
            new DebugField(Info, "Current Segment Id", 1, static () =>
                DebugField.Text($"{SaveManager.DailyGoalsCurrentSegmentId}")
            ),
            new DebugField(Info, "Success Streak Days", 2, static () =>
                DebugField.Text($"{SaveManager.DailyGoalsSuccessStreakDays}")
            ),
            new DebugField(Info, "Failure Streak Days", 3, static () =>
                DebugField.Text($"{SaveManager.DailyGoalsFailureStreakDays}")
            ),
            new DebugField(Info, "Is Paid User", 4, static () =>
                DebugField.Switch(SaveManager.DailyGoalsUsePaidSegment, static isPaid =>
                    SaveManager.DailyGoalsUsePaidSegment = isPaid
                )
            ),
            new DebugAction(Actions, "Complete All Tasks Today", 10, static () => Goals.CompleteTasks(percent: 100)),
            new DebugAction(Actions, "Complete Till Threshold", 11, static () => Goals.CompleteTasksToThreshold()),
            new DebugAction(Actions, "Reset Today's Progress", 12, static () => Goals.ResetDaily()),
            new DebugAction(Actions, "Force New Day (Evaluate + Rebuild)", 29, static () => Goals.ForceNewDay())
            {
                HidesPanel = true,
            },
            new DebugAction(Actions, "Advance Day +1 (Virtual)", 30, static () => CalendarOffset.Days++),
            new DebugAction(Actions, "Advance Day +2 (Virtual)", 31, static () => CalendarOffset.Days += 2),
            new DebugAction(Actions, "Reset Virtual Time Offset", 32, static () => CalendarOffset.Days = 0),
        ];
}
