namespace Lexora.Services;

/// <summary>
/// Clock for offers, gifts and events. Returns the server time, which players can't change. For test users, it returns
/// the machine's time, so that they can test other dates.
/// </summary>
public static class VexDateTime
{
    public static DateTime Now => ServicesController.Instance.IsTestUser ? LocalNow : TimerService.CurrentTime;

    /// <summary>The current time in UTC, as used by saved dates.</summary>
    public static DateTime UtcNow => Now.ToUniversalTime();

    public static DateTime LocalNow => Clock.UtcNow.ToLocalTime();

    /// <summary>Time until local midnight, adjusted for daylight saving.</summary>
    public static TimeSpan UntilMidnight(DateTime utc)
    {
        // In some time zones, clocks are set back just after midnight, so that there are two midnights. Use the later
        // one.
        var zone = TimeZoneInfo.Local;
        var midnight = utc.ToLocalTime().Date.AddDays(1);
        return midnight
            - utc
            - (
                zone.IsAmbiguousTime(midnight)
                    ? zone.GetAmbiguousTimeOffsets(midnight).Max()
                    : zone.GetUtcOffset(midnight)
            );
    }
}
