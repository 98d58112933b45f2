namespace Lexora.Services;

/// <summary>
/// The clock that the game's offers, gifts and events follow: the backend's, which the player can't turn. The makers have their
/// machine's, so that they can.
/// </summary>
public static class VexDateTime
{
    public static DateTime Now => ServicesController.Instance.IsTestUser ? LocalNow : TimerService.CurrentTime;

    /// <summary>The same moment in the time of the saved dates.</summary>
    public static DateTime UtcNow => Now.ToUniversalTime();

    public static DateTime LocalNow => Clock.UtcNow.ToLocalTime();

    /// <summary>What is left of the day in the player's calendar. Where the clocks are put forward or back it has an hour less or more.</summary>
    public static TimeSpan UntilMidnight(DateTime utc)
    {
        // Some clocks are put back after midnight, which then comes twice.
        var (zone, midnight) = (TimeZoneInfo.Local, utc.ToLocalTime().Date.AddDays(1));
        return midnight
            - utc
            - (
                zone.IsAmbiguousTime(midnight)
                    ? zone.GetAmbiguousTimeOffsets(midnight).Max()
                    : zone.GetUtcOffset(midnight)
            );
    }
}
