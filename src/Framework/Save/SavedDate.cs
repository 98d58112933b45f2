namespace Lexora.Configs;

/// <summary>
/// Converts between dates and the text in saves, which is in UTC and independent of the player's region.
/// </summary>
public static class SavedDate
{
    private const DateTimeStyles AsUtc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;

    /// <summary>Converts a date to text with a precision of one second.</summary>
    public static string Write(DateTime date) => ToUtc(date).ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Returns the saved date in UTC, or <see cref="DateTime.MinValue"/> if the text isn't a date. Old saves may use
    /// the date format of the player's region.
    /// </summary>
    public static DateTime Read(string text) => TryRead(text, out var date) ? date : DateTime.MinValue;

    public static bool TryRead(string text, out DateTime date) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, AsUtc, out date)
        || DateTime.TryParse(text, CultureInfo.CurrentCulture, AsUtc, out date);

    /// <summary>
    /// Converts a date to text with a precision of 100 ns. Returns an empty text for <see cref="DateTime.MinValue"/>,
    /// which means "no date".
    /// </summary>
    public static string WriteUtc(DateTime date) =>
        date == DateTime.MinValue ? "" : ToUtc(date).ToString("O", CultureInfo.InvariantCulture);

    /// <summary>Treats a date without a time zone as UTC.</summary>
    private static DateTime ToUtc(DateTime date) =>
        date.Kind == DateTimeKind.Local ? date.ToUniversalTime() : DateTime.SpecifyKind(date, DateTimeKind.Utc);
}
