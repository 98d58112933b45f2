namespace Vex.Core.Utils;

/// <summary>Date and countdown helpers. The texts are independent of the language.</summary>
public static class DateTimeUtil
{
    /// <summary>Whether a date lies between two others, inclusive. Ignores time zones.</summary>
    public static bool Within(DateTime date, DateTime start, DateTime end) => start <= date && date <= end;

    public static string GetTimeString(TimeSpan time) => TimeExtensions.FormatTwoUnits(time, "d", "h", "m", "s");

    /// <summary>Returns 1 to 6 for Monday to Saturday and 0 for Sunday.</summary>
    public static int GetDayIndexFromDayOfWeek(DayOfWeek day) =>
        day is >= DayOfWeek.Monday and <= DayOfWeek.Saturday ? (int)day : 0;
}
