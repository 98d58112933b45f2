namespace Lexora.Services;

/// <summary>
/// Moves the game's calendar by whole days, for developers. Affects the machine's time, the backend's time and the
/// schedules of the content host. Kept across restarts.
/// </summary>
public sealed class CalendarOffset : Component
{
    private const string Key = "calendar_shift_days";

    public static int Days
    {
        get => Clock.CalendarOffset.Days;
        set
        {
            var offset = TimeSpan.FromDays(value);
            var change = offset - Clock.CalendarOffset;
            Clock.CalendarOffset = offset;
            TimerService.Instance.Move(change);
            KeyValueStore.Current.Set(Key, value);
            KeyValueStore.Current.Flush();
        }
    }

    protected override void OnCreated()
    {
        if (LocalBackendSettings.IsDeveloperMachine)
        {
            Clock.CalendarOffset = TimeSpan.FromDays(KeyValueStore.Current.GetInt(Key));
        }
    }
}
