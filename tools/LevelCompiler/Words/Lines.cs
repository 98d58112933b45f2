namespace Lexora.LevelCompiler.Words;

/// <summary>
/// Chooses the line breaks of texts on tiles. The game only breaks these texts where this class has set a line break.
/// </summary>
internal static class Lines
{
    /// <summary>The maximum number of letters of a word that stays on one line.</summary>
    public const int MaxUnbrokenLength = 9;

    /// <summary>Words with this many letters or fewer don't get a line of their own if that can be avoided.</summary>
    private const int SmallWord = 2;

    /// <summary>The maximum number of lines on a tile, and on the strip of a completed row.</summary>
    private const int MaxLinesOnTile = 3,
        MaxLinesOnStrip = 2;

    /// <summary>
    /// The size of the text area on the smallest tiles. The width is divided by 0.9, because the game can condense the
    /// letters to 90%.
    /// </summary>
    private const double Width = 208 / 0.9,
        Height = 106;

    /// <summary>Line height as a multiple of the font size, without and with accents on the letters.</summary>
    private const double LineHeight = 0.96,
        MarkedHeight = 1.14;

    /// <summary>
    /// Letter spacing as a multiple of the font size. Only used if no word is longer than
    /// <see cref="MaxSpacedLength"/>.
    /// </summary>
    private const double Spacing = 0.02;
    private const int MaxSpacedLength = 8;

    /// <summary>The minimum font size that can be read at a glance.</summary>
    private const int Readable = 35;

    /// <summary>The minimum increase of the font size that justifies a break inside a word.</summary>
    private const int WordBreakPenalty = 12;

    /// <summary>Marks where a word may break.</summary>
    private const char SoftHyphen = '\u00AD';

    /// <summary>The font sizes of tiles.</summary>
    private static readonly IReadOnlyList<int> Sizes = [50, 46, 42, 38, Readable, 32, 29, 26, 23];

    /// <summary>Breaks a text into lines. Returns null if it stays on a single line.</summary>
    /// <param name="isName">
    /// Whether the text is the name of an emoji category, which is shown between the emojis.
    /// </param>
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

        return Wrap(
            word.Break is { } index ? text.Insert(index, $"{SoftHyphen}") : text,
            isName ? MaxLinesOnStrip : MaxLinesOnTile
        )
            ?? (
                text.All(char.IsLetter) && Hyphenator.FindBreak(text, language) is { } middle
                    ? $"{text[..middle]}-\n{text[middle..]}"
                    : null
            );
    }

    /// <summary>
    /// Returns the minimum number of letters of a phrase that is broken into lines. It is lower for Hindi, whose
    /// letters are wide syllables, and for Arabic, which can't be read at small sizes.
    /// </summary>
    private static int ShortestPhrase(string language) =>
        language switch
        {
            "hi" => 6,
            "ar" => 7,
            _ => 9,
        };

    /// <summary>Breaks a text into lines that allow a large font size. Returns null if it can't be broken.</summary>
    private static string? Wrap(string text, int max) =>
        GetBreaks(text, max)
            .Select(lines => (Lines: lines, Size: GetFontSize(lines)))
            .OrderBy(way => way.Lines.Any(line => Letters.Count(line) <= SmallWord))
            .ThenByDescending(way => way.Size >= Readable)
            .ThenByDescending(way =>
                way.Size - (way.Lines[..^1].Any(line => line.EndsWith('-')) ? WordBreakPenalty : 0)
            )
            .ThenBy(way => way.Lines.Length)
            .ThenBy(way => way.Lines.Max(Letters.Count))
            .ThenByDescending(way => way.Lines[0].Length)
            .Select(way => string.Join('\n', way.Lines))
            .FirstOrDefault();

    /// <summary>Returns all ways to break a text between words, after hyphens and at a soft hyphen.</summary>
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

    /// <summary>Whether a part next to a hyphen is long enough for its own line.</summary>
    private static bool IsPart(string text) => Letters.Count(text) > SmallWord;

    /// <summary>Returns the largest font size at which the lines fit on a tile, or 0 if none does.</summary>
    private static int GetFontSize(string[] lines)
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
