/*
 * Keeps the reminders' switch, index, times and ID together, and combines two copies: Merge
 * settles the index itself, then hands both to FieldMerge.
 */
namespace Lexora.Configs;

/// <summary>Saved state of the reminders.</summary>
public sealed class NotificationState
{
    public bool Enabled = true;
    public int currentIndex;

    [DateText]
    public string lastScheduledTime = "";

    [DateText]
    public string scheduledFireTime = "";
    public string scheduledNotificationId = "";

    public NotificationState Merge(NotificationState? other)
    {
        // Changes this instance. The other index wins even if it is lower: 5 merged with 2 gives
        // 2, while null keeps 5.
        currentIndex = other?.currentIndex ?? currentIndex;
        return FieldMerge.Merge(this, other, nameof(currentIndex));
    }

    public override string ToString() =>
        $"NotificationState: Enabled: {Enabled}, CurrentIndex: {currentIndex}, LastScheduledTime: {lastScheduledTime}, "
        + $"ScheduledFireTime: {scheduledFireTime}, ScheduledNotificationId: {scheduledNotificationId}";
}
