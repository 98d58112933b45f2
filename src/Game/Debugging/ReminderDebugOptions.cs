/*
 * Shows which reminder is planned and lets a tester run the steps of the notification service one
 * by one. The buttons come from a helper that runs the step and then reports the planned reminder
 * from the player's save, so the effect can be read without opening a log.
 */
namespace Lexora.Services;

/// <summary>Debug options for reminders.</summary>
public sealed class ReminderDebugOptions : IDebugOptions
{
    private const string Reminders = "Reminders";

    private static LocalNotificationService Service => LocalNotificationService.Instance;

    /// <summary>
    /// The stored index counts from zero, so index 0 is shown as "1: " and the time. A missing
    /// state, or a missing or empty time, gives "none".
    /// </summary>
    private static string ScheduledReminder =>
        PlayerSave.Instance.NotificationState is { scheduledFireTime.Length: > 0 } state
            ? $"{state.currentIndex + 1}: {state.scheduledFireTime}"
            : "none";

    public IEnumerable<DebugOption> Options =>
        [
            new DebugField(Reminders, "Wanted", 0, static () =>
                DebugField.Switch(Service.AreNotificationsEnabled(), Service.EnableNotifications)
            ),
            new DebugField(Reminders, "Planned", 1, static () => DebugField.Text(ScheduledReminder)),
            Option("Plan Next", 2, static () => Service.TestScheduleNotifications()),
            Option("Cancel All", 3, static () => Service.TestCancelNotifications()),
            Option("Move to Next", 4, static () => Service.ForceMoveToNext()),
            Option("Simulate Tap", 5, static () => Service.SimulateNotificationClick()),
            Option("Check Expiry", 6, static () => Service.TestCheckNotificationExpiry()),
            Option("Ensure Planned", 7, static () => Service.TestEnsureNotificationScheduled()),
            Option("Reset State", 8, static () => Service.ResetNotificationState()),
            Option("Log Status", 9, static () => Service.GetNotificationStatus()),
        ];

    /// <summary>
    /// The text is read after the action has run, so it includes what the action changed before
    /// returning.
    /// </summary>
    private static DebugAction Option(string label, int sort, Action act) => new(Reminders, label, sort, () =>
        {
            act();
            DebugService.ShowMessage($"Reminder planned: {ScheduledReminder}");
        });
}
