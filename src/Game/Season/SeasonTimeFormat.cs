/*
 * Formats the remaining time with two components and treats negative times as zero.
 */
namespace Lexora.SeasonEvent;

/// <summary>Formats the event's remaining time.</summary>
public static class SeasonTimeFormat
{
    public static string Countdown(TimeSpan remaining) =>
        (remaining < TimeSpan.Zero ? TimeSpan.Zero : remaining).FromTimeSpanToString2Components();
}
