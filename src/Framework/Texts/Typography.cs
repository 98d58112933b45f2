namespace Vex.Locally;

public static class Typography
{
    /// <summary>
    /// Replaces the characters of a typewriter with typographic ones: ' with ’, and three dots with an ellipsis. Words
    /// and facts keep the simple characters in the level files, because saved boards are only valid if the words of
    /// their level haven't changed.
    /// </summary>
    public static string WithTypographicMarks(this string text) =>
        text.Replace('\'', '’').Replace("...", "…", StringComparison.Ordinal);
}
