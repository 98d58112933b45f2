/*
 * Keeps one reminder scheduled by pairing saved state (index, notification ID, fire time) with the
 * pending notification in NotificationCenter. ScheduleNextNotification is the main path: it moves
 * past a reminder whose time has come, cancels what is pending and schedules the current index
 * from now. The saved ID and time are written together and cleared together, while the index
 * outlives both. Cancelling reads the saved ID, so it has to come before that ID is cleared or
 * overwritten.
 */
namespace Lexora.Services;

/// <content>Scheduling of the next reminder.</content>
public sealed partial class LocalNotificationService
{
    /// <summary>
    /// Whether more than 5 % of the time until the reminder has passed. Smaller changes aren't worth rescheduling.
    /// </summary>
    private static bool HasDelayProgressed =>
        GetScheduledTime() is { } time
        && (time - Now).TotalHours < 0.95 * (Configs.notifications.ElementAtOrDefault(State.currentIndex)?.hours ?? 0);

    private static string Text(int id) => id.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Drops the seconds: a reminder due at 18:30:45 is saved as 18:30, so the saved time can be up
    /// to a minute before the real one.
    /// </summary>
    private static string Text(DateTime time) => time.ToString(TimeFormat, CultureInfo.InvariantCulture);

    /// <summary>
    /// Leaves currentIndex alone, so the next scheduling continues with the same reminder.
    /// </summary>
    private static void ClearNotificationState() =>
        Change(static state => state.scheduledNotificationId = state.scheduledFireTime = "");

    /// <summary>Local time of the scheduled reminder, or null. An invalid saved time is deleted.</summary>
    private static DateTime? GetScheduledTime()
    {
        if (State is not { scheduledNotificationId.Length: > 0, scheduledFireTime: { Length: > 0 } text })
        {
            Log.Info($"{LOG_TAG} No scheduled notification found");
            return null;
        }

        // The saved text has no offset, so it is read as local time, which makes it comparable
        // with Now.
        if (
            DateTime.TryParseExact(
                text,
                TimeFormat,
                CultureInfo.InvariantCulture,
                DateTimeStyles.AssumeLocal,
                out var time
            )
        )
        {
            return time;
        }

        Log.Error($"{LOG_TAG} Failed to parse scheduled fire time: {text}");
        // Without this, each later call would fail on the same text again. The ID goes too,
        // because an ID without a time counts as nothing scheduled.
        ClearNotificationState();
        return null;
    }

    /// <summary>
    /// Doesn't touch the saved ID and time; callers clear or overwrite them afterwards.
    /// NotificationCenter ignores an ID other than its pending one, so an ID saved by an earlier
    /// run cancels nothing.
    /// </summary>
    private static void CancelCurrentNotification()
    {
        if (State.scheduledNotificationId is not { Length: > 0 } text)
        {
            return;
        }

        Log.Info($"{LOG_TAG} Cancelling notification ID: {text}");
        if (int.TryParse(text, CultureInfo.InvariantCulture, out var id))
        {
            Notifications.Cancel(id);
        }
        else
        {
            Log.Error($"{LOG_TAG} Invalid Android notification ID: {text}");
        }
    }

    /// <summary>
    /// Only changes the saved state; the caller has to schedule the reminder. With three reminders,
    /// index 2 becomes (2 + 1) % 3 = 0. HasNotifications rules out a remainder by zero.
    /// </summary>
    private static void MoveToNextNotification()
    {
        if (HasNotifications())
        {
            Change(static state => state.currentIndex = (state.currentIndex + 1) % Configs.notifications.Count);
            ClearNotificationState();
            Log.Info($"{LOG_TAG} Moved to next notification index: {State.currentIndex}");
        }
    }

    private static bool HasNotifications()
    {
        if (Configs.notifications is { Count: > 0 })
        {
            return true;
        }

        Log.Error($"{LOG_TAG} No notifications configured!");
        return false;
    }

    /// <summary>
    /// Tries each reminder at most once, starting at the saved index. If all delays are invalid, or
    /// the list is empty, nothing is sent and the saved state stays as it was.
    /// </summary>
    private static void ScheduleCurrentNotification()
    {
        var reminders = Configs.notifications;
        var index = State.currentIndex;
        var now = Now;
        if (index < 0 || index >= reminders.Count)
        {
            // Start again with the first reminder. The saved index can be too large if the list has become shorter.
            Log.Error($"{LOG_TAG} Invalid notification index: {index}");
            index = 0;
        }

        // Skip reminders with an invalid delay.
        for (var attempts = 0; attempts < reminders.Count; attempts++, index = (index + 1) % reminders.Count)
        {
            var reminder = reminders[index];
            // The negated form also rejects NaN, for which both comparisons are false. The upper
            // bound keeps AddHours from throwing on a date that is out of range.
            if (!(reminder.hours > 0 && reminder.hours < (DateTime.MaxValue - now).TotalHours))
            {
                Log.Error(
                    $"{LOG_TAG} Failed to schedule notification: '{reminder.titleKey}' has an invalid delay of {reminder.hours} hours"
                );
                continue;
            }

            var fireTime = now.AddHours(reminder.hours);
            var id = Notifications.Send(GetText(reminder.titleKey), GetText(reminder.textKey), fireTime);
            // The index is saved as well, because it may have moved: if reminder 1 of three is
            // invalid, reminder 2 is sent and 2 is saved. Send returns an ID even when the player
            // hasn't allowed notifications, so the rotation goes on regardless.
            Change(state =>
            {
                state.currentIndex = index;
                state.scheduledNotificationId = Text(id);
                state.scheduledFireTime = Text(fireTime);
                state.lastScheduledTime = Text(now);
            });
            Log.Info($"{LOG_TAG} Scheduled notification {index} '{reminder.titleKey}' for {fireTime} (ID: {id})");
            return;
        }

        // Falls back to the key itself if there is no text for it.
        static string GetText(string key) => Locally.GetLocal(key) is { Length: > 0 } text ? text : key;
    }

    private static void CheckScheduledNotificationExpiry()
    {
        Log.Info($"{LOG_TAG} Checking scheduled notification expiry...");
        if (GetScheduledTime() is not { } time)
        {
            return;
        }

        Log.Info($"{LOG_TAG} Scheduled time: {time}");
        Log.Info($"{LOG_TAG} Current time: {Now}");
        if (Now >= time && HasNotifications())
        {
            Log.Info($"{LOG_TAG} Scheduled time {time} has passed. Moving to next notification.");
            // This order matters: moving on clears the saved ID that cancelling needs, and
            // scheduling reads the index that moving on has advanced.
            CancelCurrentNotification();
            MoveToNextNotification();
            ScheduleCurrentNotification();
        }
    }

    /// <summary>
    /// Schedules the current reminder unless it is already scheduled. Schedules don't survive a restart of the game.
    /// </summary>
    private static void EnsureNotificationScheduled()
    {
        Log.Info($"{LOG_TAG} Ensuring notification is scheduled...");
        if (!State.Enabled)
        {
            Log.Info($"{LOG_TAG} Notifications disabled by user - not scheduling");
        }
        else if (HasNotifications())
        {
            // True when the expiry check or a click has just scheduled a reminder during
            // initialization; scheduling again would only replace it. An empty saved ID fails to
            // parse and so counts as not scheduled.
            if (
                int.TryParse(State.scheduledNotificationId, CultureInfo.InvariantCulture, out var id)
                && Notifications.IsScheduled(id)
            )
            {
                Log.Info($"{LOG_TAG} Valid notification already scheduled for {State.scheduledFireTime}");
                return;
            }

            Log.Info($"{LOG_TAG} No valid notification scheduled, scheduling new one");
            ScheduleCurrentNotification();
        }
    }

    /// <summary>
    /// Restarts the delay of the scheduled reminder. If that reminder was already sent, schedules the one after it. Does
    /// nothing if the settings disable reminders.
    /// </summary>
    private void ScheduleNextNotification()
    {
        if (!isInitialized)
        {
            return;
        }

        if (!State.Enabled)
        {
            Log.Info($"{LOG_TAG} Notifications disabled by user");
        }
        else if (HasNotifications())
        {
            // Must run first, as it decides which index is scheduled below. If reminder 0 was due
            // at 12:00 and it is 12:05, the index becomes 1 and its delay counts from 12:05. At
            // 11:00 the index stays 0 and that delay starts over.
            CheckScheduledNotificationExpiry();
            CancelCurrentNotification();
            // OnNotificationClicked stores the clicked ID after this method returns, so a click
            // being handled is still remembered.
            lastProcessedNotificationId = "";
            Log.Info($"{LOG_TAG} Reset processed notification tracking");
            ScheduleCurrentNotification();
        }
    }
}
