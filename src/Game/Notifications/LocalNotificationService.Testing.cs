/*
 * Exposes the private scheduling steps one by one and logs the state they share. These methods
 * work on the player's real saved state, not on a copy for tests. Those that go through
 * ScheduleNextNotification do nothing until the service is initialized; the others act at once.
 */
namespace Lexora.Services;

/// <content>Methods for the debug panel.</content>
public sealed partial class LocalNotificationService
{
    public void ScheduleNotifications() => ScheduleNextNotification();

    [Unused]
    public void ScheduleNextNotifications() => ScheduleNextNotification();

    public void TestScheduleNotifications() => ScheduleNextNotification();

    /// <summary>
    /// Removes visible notifications too, but keeps the index.
    /// </summary>
    public void TestCancelNotifications() => CancelAllNotifications();

    /// <summary>
    /// Acts only if the saved time has passed; a pending reminder keeps its delay.
    /// </summary>
    public void TestCheckNotificationExpiry() => CheckScheduledNotificationExpiry();

    public void TestEnsureNotificationScheduled() => EnsureNotificationScheduled();

    public void ResetNotificationState()
    {
        Change(static state =>
        {
            state.currentIndex = 0;
            state.scheduledNotificationId = state.scheduledFireTime = state.lastScheduledTime = "";
        });
        lastProcessedNotificationId = "";
        Log.Info($"{LOG_TAG} Notification state reset");
    }

    /// <summary>
    /// Advances the index and clears the saved ID and time, but schedules nothing.
    /// </summary>
    public void ForceMoveToNext()
    {
        MoveToNextNotification();
        Log.Info($"{LOG_TAG} Forced move to notification index: {State.currentIndex}");
    }

    /// <summary>
    /// Passes the saved ID, so the click is taken as one on the current reminder. If its time
    /// hasn't come, the same reminder is scheduled again under a new ID.
    /// </summary>
    public void SimulateNotificationClick()
    {
        if (State.scheduledNotificationId is { Length: > 0 } id)
        {
            OnNotificationClicked(id);
        }
        else
        {
            Log.Warning($"{LOG_TAG} No scheduled notification to simulate click for");
        }
    }

    public void GetNotificationStatus()
    {
        Log.Info($"{LOG_TAG} === NOTIFICATION STATUS ===");
        Log.Info($"Enabled: {State.Enabled}");
        Log.Info($"Current Index: {State.currentIndex}");
        Log.Info($"Scheduled ID: {State.scheduledNotificationId}");
        Log.Info($"Scheduled Fire Time: {State.scheduledFireTime}");
        Log.Info($"Last Scheduled Time: {State.lastScheduledTime}");
        Log.Info($"Total Notifications Available: {Configs.notifications.Count}");
        // Can change the state: a saved time that can't be parsed is cleared here.
        if (GetScheduledTime() is { } time)
        {
            var minutes = (time - Now).TotalMinutes;
            // With 90 seconds left this logs 1.50 minutes; 90 seconds late, it logs the same
            // number as expired.
            Log.Info(
                minutes > 0
                    ? $"Time until notification fires: {minutes:F2} minutes"
                    : $"Notification expired {-minutes:F2} minutes ago"
            );
        }
    }
}
