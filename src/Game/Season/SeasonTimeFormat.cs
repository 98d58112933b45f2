namespace Lexora.SeasonEvent;

/// <summary>How the event writes the time that is left.</summary>
public static class SeasonTimeFormat
{
    public static string Countdown(TimeSpan remaining) =>
        (remaining < TimeSpan.Zero ? TimeSpan.Zero : remaining).FromTimeSpanToString2Components();
}
