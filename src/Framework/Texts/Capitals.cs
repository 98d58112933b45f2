namespace Vex.Locally;

public static class Capitals
{
    /// <summary>
    /// Converts to upper case by invariant rules, which are correct for all supported languages. Culture-specific rules
    /// would load collation data just before the first board appears.
    /// </summary>
    public static string InCapitals(this string text) => text.ToUpperInvariant();
}
