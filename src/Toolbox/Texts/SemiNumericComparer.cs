/*
 * Compares two texts by parsing both as int, so that "9" comes before "10" and "abc" before both.
 */
namespace OrreryGames.Utils;

/// <summary>Sorts texts alphabetically and numbers by value. Numbers come last.</summary>
public sealed class SemiNumericComparer : IComparer<string>
{
    public static bool IsNumeric(string? text) => int.TryParse(text, out _);

    /// <summary>
    /// Null and numbers outside the int range count as text, and null sorts before other texts.
    /// </summary>
    public int Compare(string? s1, string? s2) =>
        (int.TryParse(s1, out var n1), int.TryParse(s2, out var n2)) switch
        {
            (true, true) => n1.CompareTo(n2),
            (true, false) => 1,
            (false, true) => -1,
            _ => string.Compare(s1, s2, StringComparison.InvariantCultureIgnoreCase),
        };
}
