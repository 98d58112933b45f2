namespace Lexora.Services;

/// <summary>Compares versions by their numbers, whatever stands between them.</summary>
public static class VersionUtil
{
    /// <summary>-1 when the first is older, 1 when it is newer. No version is older than any.</summary>
    public static int Compare(string? a, string? b)
    {
        var (isFirst, isSecond) = (!string.IsNullOrWhiteSpace(a), !string.IsNullOrWhiteSpace(b));
        if (!isFirst || !isSecond)
        {
            return isFirst.CompareTo(isSecond);
        }

        var (first, second) = (ParseParts(a!), ParseParts(b!));
        return Enumerable
            .Range(0, Math.Max(first.Count, second.Count))
            .Select(place => first.ElementAtOrDefault(place).CompareTo(second.ElementAtOrDefault(place)))
            .FirstOrDefault(static difference => difference != 0);
    }

    public static List<int> ParseParts(string v)
    {
        var parts = new string([.. v.Select(static sign => char.IsAsciiDigit(sign) ? sign : ' ')])
            .Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(static digits =>
                int.TryParse(digits, CultureInfo.InvariantCulture, out var number) ? number : int.MaxValue
            )
            .ToList();
        return parts.Count > 0 ? parts : [0];
    }
}
