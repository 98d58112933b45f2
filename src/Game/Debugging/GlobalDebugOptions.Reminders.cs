/*
 * Builds a debug group that drives the local notification service by hand, with a switch for
 * whether notifications are enabled and buttons that hand the service's own methods over as
 * callbacks.
 */
namespace Lexora.Services;

/// <content>What can be tried with the reminders.</content>
public sealed partial class GlobalDebugOptions
{
    private const string Reminders = "Reminders";

    private static IEnumerable<DebugOption> ReminderOptions
    {
        get
        {
            // Looked up once per read of the property, so the switch and the buttons of one list
            // act on the same instance.
            var service = LocalNotificationService.Instance;
            return
            [
                new DebugField(Reminders, "Wanted", 10, () => DebugField.Switch(service.AreNotificationsEnabled(), service.EnableNotifications)),
                new DebugAction(Reminders, "Schedule", 11, service.ScheduleNotifications),
                new DebugAction(Reminders, "Next In Turn", 12, service.ForceMoveToNext),
                new DebugAction(Reminders, "Simulate Click", 13, service.SimulateNotificationClick),
                new DebugAction(Reminders, "Cancel", 14, service.TestCancelNotifications),
                new DebugAction(Reminders, "Reset", 15, service.ResetNotificationState),
                new DebugAction(Reminders, "Log Status", 16, service.GetNotificationStatus),
            ];
        }
    }
}
