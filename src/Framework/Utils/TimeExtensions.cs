namespace OrreryGames.Utils;

/// <summary>Formats countdowns and dates, and converts amounts of time to <see cref="TimeSpan"/>.</summary>
public static class TimeExtensions
{
    public static string CACHED_DAYS_SHORT { get; private set; } = "d";

    public static string CACHED_HOURS_SHORT { get; private set; } = "h";

    public static string CACHED_MINUTES_SHORT { get; private set; } = "m";

    public static string CACHED_SECONDS_SHORT { get; private set; } = "s";

    /// <summary>Sets the abbreviations of the time units in the current language.</summary>
    public static void Initialize(string days, string hours, string minutes, string seconds)
    {
        CACHED_DAYS_SHORT = days;
        CACHED_HOURS_SHORT = hours;
        CACHED_MINUTES_SHORT = minutes;
        CACHED_SECONDS_SHORT = seconds;
    }

    /// <summary>
    /// Formats a remaining time in a single unit, such as "51h", "60m", "40s" or "&lt;1m". Uses hours for more than one
    /// hour, and minutes for more than one minute.
    /// </summary>
    public static string FromTimeSpanToString(this TimeSpan time, bool showSeconds = true) =>
        time switch
        {
            { TotalHours: > 1 } => $"{time.TotalHours.FloorToInt()}{CACHED_HOURS_SHORT}",
            { TotalMinutes: > 1 } => $"{time.TotalMinutes.FloorToInt()}{CACHED_MINUTES_SHORT}",
            _ when showSeconds => $"{time.TotalSeconds.FloorToInt()}{CACHED_SECONDS_SHORT}",
            _ => $"<1{CACHED_MINUTES_SHORT}",
        };

    /// <summary>Formats a remaining time in its two largest units: "2d 5h", "3h 0m", "1m 30s" or "40s".</summary>
    public static string FromTimeSpanToString2Components(this TimeSpan time) =>
        FormatTwoUnits(time, CACHED_DAYS_SHORT, CACHED_HOURS_SHORT, CACHED_MINUTES_SHORT, CACHED_SECONDS_SHORT);

    /// <inheritdoc cref="FromTimeSpanToString2Components"/>
    public static string FormatTwoUnits(TimeSpan time, string days, string hours, string minutes, string seconds) =>
        time switch
        {
            { Days: >= 1 } => $"{time.Days}{days} {time.Hours}{hours}",
            { Hours: >= 1 } => $"{time.Hours}{hours} {time.Minutes}{minutes}",
            { Minutes: >= 1 } => $"{time.Minutes}{minutes} {time.Seconds}{seconds}",
            _ => $"{time.Seconds}{seconds}",
        };

    public static string ToStringInvariant(this DateTime date) => date.ToString(CultureInfo.InvariantCulture);

    public static bool TryParseDateTime(this string? text, out DateTime date) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, out date);

    public static DateTime ParseDateTime(this string text) => DateTime.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>Converts a date from the device's culture to the invariant culture.</summary>
    public static string ConvertToInvariantDateTime(this string? text) =>
        string.IsNullOrEmpty(text) ? "" : DateTime.Parse(text, CultureInfo.CurrentCulture).ToStringInvariant();

    public static bool Within(this DateTime date, DateTime start, DateTime end) => start <= date && date <= end;

    public static TimeSpan ToTimeSpan(this TimeUnit unit, float amount) =>
        unit switch
        {
            TimeUnit.Millisecond => amount.FromMillisecondsToTimeSpan(),
            TimeUnit.Second => amount.FromSecondsToTimeSpan(),
            TimeUnit.Minute => amount.FromMinutesToTimeSpan(),
            TimeUnit.Hour => amount.FromHoursToTimeSpan(),
            TimeUnit.Day => amount.FromDaysToTimeSpan(),
            TimeUnit.Week => amount.FromWeeksToTimeSpan(),
            _ => throw new NotImplementedException($"Unknown time unit {unit}"),
        };

    public static TimeSpan FromMillisecondsToTimeSpan(this float amount) => WholeMilliseconds(amount, 1);

    public static TimeSpan FromSecondsToTimeSpan(this float amount) => WholeMilliseconds(amount, 1_000);

    public static TimeSpan FromMinutesToTimeSpan(this float amount) => WholeMilliseconds(amount, 60_000);

    public static TimeSpan FromMinutesToTimeSpan(this int amount) => TimeSpan.FromMinutes(amount);

    public static TimeSpan FromHoursToTimeSpan(this float amount) => WholeMilliseconds(amount, 3_600_000);

    public static TimeSpan FromDaysToTimeSpan(this float amount) => WholeMilliseconds(amount, 86_400_000);

    public static TimeSpan FromWeeksToTimeSpan(this float amount) => (amount * 7).FromDaysToTimeSpan();

    public static TimeSpan FromTicksToTimeSpan(this int ticks) => new(ticks);

    /// <summary>
    /// Returns the duration of the given number of frames, assuming that each takes as long as the last one.
    /// </summary>
    public static float FramesToSeconds(this int frames) => frames * Clock.UnscaledDelta;

    private static TimeSpan WholeMilliseconds(double amount, double unit) =>
        TimeSpan.FromMilliseconds(Math.Round(amount * unit, MidpointRounding.AwayFromZero));
}
