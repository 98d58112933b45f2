namespace Lexora.Services;

/// <summary>
/// The days by which a developer has moved the game's calendar. Device time, the backend's time and the content host's schedules all
/// follow it, also after a restart.
/// </summary>
public sealed class CalendarOffset : Component
{
    private const string Key = "calendar_shift_days";

    public static int Days
    {
        get => Clock.CalendarOffset.Days;
        set
        {
            var shift = TimeSpan.FromDays(value);
            var step = shift - Clock.CalendarOffset;
            Clock.CalendarOffset = shift;
            TimerService.Instance.Move(step);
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
