namespace Vex.Locally;

public static class Capitals
{
    /// <summary>
    /// The text in capitals. All languages of the game agree on them. By the rules of a single one, the system would first work out its
    /// whole order of letters, just when the first board is to come.
    /// </summary>
    public static string InCapitals(this string text) => text.ToUpperInvariant();
}
