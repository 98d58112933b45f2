namespace Lexora.LevelCompiler.Words;

/// <summary>How a text stands on the two lines of a tile.</summary>
internal static class Lines
{
    /// <summary>Longer words stand on two lines.</summary>
    public const int LongestWhole = 9;

    /// <summary>A word of so few letters doesn't stand alone where it can be helped.</summary>
    private const int SmallWord = 2;

    /// <summary>The text on its two lines, or none where it stands on one.</summary>
    public static string? Of(Word word, string language)
    {
        var text = word.Text;
        if (word.Break is { } seam && Letters.Count(text) > LongestWhole)
        {
            return $"{text[..seam]}-\n{text[seam..]}";
        }

        if (text.Contains("___", StringComparison.Ordinal))
        {
            return null;
        }

        if (text.Contains(' ') ? Letters.Count(text) >= ShortestPhrase(language) : word.IsLong || (text.Contains('-') && Letters.Count(text) > LongestWhole))
        {
            return Broken(text, ' ') ?? Broken(text, '-') ?? (text.All(char.IsLetter) && Syllables.Middle(text, language) is { } middle
                ? $"{text[..middle]}-\n{text[middle..]}"
                : null);
        }

        return null;
    }

    /// <summary>Shorter phrases stay on one line. Letters of Hindi are syllables, and wide; small Arabic ones can't be read.</summary>
    private static int ShortestPhrase(string language) => language switch { "hi" => 6, "ar" => 7, _ => 9 };

    /// <summary>Breaks where the lines become most alike. A hyphen stays at the end of the first.</summary>
    private static string? Broken(string text, char at) => text.Index().Where(letter => letter.Item == at && letter.Index > 0)
        .Select(letter => (First: at == ' ' ? text[..letter.Index] : text[..(letter.Index + 1)], Second: text[(letter.Index + 1)..]))
        .Where(lines => lines.Second.Length > 0)
        .OrderBy(lines => Letters.Count(lines.First) <= SmallWord || Letters.Count(lines.Second) <= SmallWord)
        .ThenBy(lines => Math.Max(Letters.Count(lines.First), Letters.Count(lines.Second)))
        .ThenByDescending(lines => lines.First.Length).Select(lines => $"{lines.First}\n{lines.Second}").FirstOrDefault();
}
