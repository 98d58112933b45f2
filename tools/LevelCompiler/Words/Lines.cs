namespace Lexora.LevelCompiler.Words;

/// <summary>How a text stands on the lines of a tile, which breaks it nowhere else.</summary>
internal static class Lines
{
    /// <summary>Longer words stand on two lines.</summary>
    public const int MaxUnbrokenLength = 9;

    /// <summary>A word of so few letters doesn't stand alone where it can be helped.</summary>
    private const int SmallWord = 2;

    /// <summary>A tile has no more lines, and the strip of a found row has one fewer.</summary>
    private const int OnTile = 3,
        OnStrip = 2;

    /// <summary>The room on the lowest tiles: letters may be pressed together by a tenth.</summary>
    private const double Width = 208 / 0.9,
        Height = 106;

    /// <summary>From one line to the next, also where letters have marks above them, as multiples of their size.</summary>
    private const double LineHeight = 0.96,
        MarkedHeight = 1.14;

    /// <summary>Between letters, where no word is longer than that.</summary>
    private const double Spacing = 0.02;
    private const int MaxSpacedLength = 8;

    /// <summary>Smaller letters can't be read at a glance.</summary>
    private const int Readable = 35;

    /// <summary>So much larger must letters become for a break inside a word.</summary>
    private const int InWord = 12;

    /// <summary>Marks the seam of a word that may break there.</summary>
    private const char SoftHyphen = '\u00AD';

    /// <summary>The sizes in which a tile writes.</summary>
    private static readonly IReadOnlyList<int> Sizes = [50, 46, 42, 38, Readable, 32, 29, 26, 23];

    /// <summary>The text on its lines, or none where it stands on one.</summary>
    /// <param name="isName">Whether it names a row of pictures, and stands between them.</param>
    public static string? WrapForTile(Word word, string language, bool isName = false)
    {
        var text = word.Text;
        if (
            text.Contains("___", StringComparison.Ordinal)
            || !(
                text.Contains(' ')
                    ? Letters.Count(text) >= ShortestPhrase(language)
                    : word.IsLong || (text.Contains('-') && Letters.Count(text) > MaxUnbrokenLength)
            )
        )
        {
            return null;
        }

        return Wrap(word.Break is { } seam ? text.Insert(seam, $"{SoftHyphen}") : text, isName ? OnStrip : OnTile)
            ?? (
                text.All(char.IsLetter) && Hyphenator.FindBreak(text, language) is { } middle
                    ? $"{text[..middle]}-\n{text[middle..]}"
                    : null
            );
    }

    /// <summary>Shorter phrases stay on one line. Letters of Hindi are syllables, and wide; small Arabic ones can't be read.</summary>
    private static int ShortestPhrase(string language) =>
        language switch
        {
            "hi" => 6,
            "ar" => 7,
            _ => 9,
        };

    /// <summary>Breaks where the letters become largest, then where the lines become most alike.</summary>
    private static string? Wrap(string text, int max) =>
        GetBreaks(text, max)
            .Select(lines => (Lines: lines, Size: SizeOf(lines)))
            .OrderBy(way => way.Lines.Any(line => Letters.Count(line) <= SmallWord))
            .ThenByDescending(way => way.Size >= Readable)
            .ThenByDescending(way => way.Size - (way.Lines[..^1].Any(line => line.EndsWith('-')) ? InWord : 0))
            .ThenBy(way => way.Lines.Length)
            .ThenBy(way => way.Lines.Max(Letters.Count))
            .ThenByDescending(way => way.Lines[0].Length)
            .Select(way => string.Join('\n', way.Lines))
            .FirstOrDefault();

    /// <summary>All ways to put a text on two lines and more, broken between words, after hyphens and at a seam.</summary>
    private static IEnumerable<string[]> GetBreaks(string text, int max) =>
        from letter in text.Index()
        where
            letter.Item is ' ' or SoftHyphen
            || (
                letter.Item == '-'
                && IsPart(text[..letter.Index].Split(' ')[^1])
                && IsPart(text[(letter.Index + 1)..].Split(' ')[0])
            )
        let first = text[..letter.Index].Replace($"{SoftHyphen}", "") + (letter.Item == ' ' ? "" : "-")
        let rest = text[(letter.Index + 1)..]
        from others in (string[][])
            [
                [rest.Replace($"{SoftHyphen}", "")],
                .. max > 2 ? GetBreaks(rest, max - 1) : [],
            ]
        select (string[])[first, .. others];

    /// <summary>Whether what stands beside a hyphen is more than a small word.</summary>
    private static bool IsPart(string text) => Letters.Count(text) > SmallWord;

    /// <summary>The size that lines have on a tile.</summary>
    private static int SizeOf(string[] lines)
    {
        var spacing = lines.SelectMany(line => line.Split(' ')).Max(Letters.Count) > MaxSpacedLength ? 0 : Spacing;
        var widest = lines.Max(line => Letters.WidthOf(line) + spacing * Letters.Count(line));
        var height =
            LineHeight
            + lines[1..].Max(line => line.IsNormalized(System.Text.NormalizationForm.FormD) ? LineHeight : MarkedHeight)
                * (lines.Length - 1);
        return Sizes.FirstOrDefault(size => size * widest <= Width && size * height <= Height);
    }
}
