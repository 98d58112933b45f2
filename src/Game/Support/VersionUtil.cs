namespace Lexora.Services;

/// <summary>Compares version strings by their numbers and ignores all other characters.</summary>
public static class VersionUtil
{
    /// <summary>
    /// Returns -1 if the first version is older, 1 if it is newer, otherwise 0. A missing version is older than any
    /// other.
    /// </summary>
    public static int Compare(string? a, string? b)
    {
        if (string.IsNullOrWhiteSpace(a) || string.IsNullOrWhiteSpace(b))
        {
            return string.IsNullOrWhiteSpace(b).CompareTo(string.IsNullOrWhiteSpace(a));
        }

        var first = ParseParts(a);
        var second = ParseParts(b);
        return Enumerable
            .Range(0, Math.Max(first.Count, second.Count))
            .Select(index => first.ElementAtOrDefault(index).CompareTo(second.ElementAtOrDefault(index)))
            .FirstOrDefault(static difference => difference != 0);
    }

    public static List<int> ParseParts(string v)
    {
        var parts = new string([.. v.Select(static character => char.IsAsciiDigit(character) ? character : ' ')])
            .Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(static digits =>
                int.TryParse(digits, CultureInfo.InvariantCulture, out var number) ? number : int.MaxValue
            )
            .ToList();
        return parts.Count > 0 ? parts : [0];
    }
}
