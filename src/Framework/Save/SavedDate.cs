namespace Lexora.Configs;

/// <summary>Dates as the save records hold them: written the same way on every machine.</summary>
public static class SavedDate
{
    private const DateTimeStyles AsUtc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;

    public static string Write(DateTime date) => ToUtc(date).ToString(CultureInfo.InvariantCulture);

    /// <summary>The saved date, in UTC; the earliest date when there is none. Old texts may be in the way of the player's region.</summary>
    public static DateTime Read(string text) => TryRead(text, out var date) ? date : DateTime.MinValue;

    /// <summary>Whether the text is a date.</summary>
    public static bool TryRead(string text, out DateTime date) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, AsUtc, out date)
        || DateTime.TryParse(text, CultureInfo.CurrentCulture, AsUtc, out date);

    /// <summary>To the fraction of a second, in UTC; no text for the earliest date, which stands for none.</summary>
    public static string WriteUtc(DateTime date) =>
        date == DateTime.MinValue ? "" : ToUtc(date).ToString("O", CultureInfo.InvariantCulture);

    /// <summary>A date that doesn't say where it holds is in UTC, as all that is read from a save.</summary>
    private static DateTime ToUtc(DateTime date) =>
        date.Kind == DateTimeKind.Local ? date.ToUniversalTime() : DateTime.SpecifyKind(date, DateTimeKind.Utc);
}
