namespace Vex.Core.Utils;

/// <summary>Dates and countdowns whose texts are the same in every language.</summary>
public static class DateTimeUtil
{
    /// <summary>Compares the dates as they stand, whether local or universal.</summary>
    public static bool Within(DateTime date, DateTime start, DateTime end) => start <= date && date <= end;

    public static string GetTimeString(TimeSpan time) => TimeExtensions.FormatTwoUnits(time, "d", "h", "m", "s");

    /// <summary>Monday to Saturday are 1 to 6, Sunday is 0.</summary>
    public static int GetDayIndexFromDayOfWeek(DayOfWeek day) =>
        day is >= DayOfWeek.Monday and <= DayOfWeek.Saturday ? (int)day : 0;
}
