using System.Globalization;
using System.Text;

namespace Lexora.LevelCompiler.Words;

/// <summary>Letters as people read them. In many scripts, a letter consists of several characters.</summary>
internal static class Letters
{
    /// <summary>The width of capital letters on tiles, in percent of the font size.</summary>
    private static readonly Dictionary<char, int> Widths = new (int Width, string Letters)[]
    {
        (20, " .,:!¡'’"),
        (25, "I1"),
        (42, "-?¿"),
        (48, "L"),
        (52, "EFSTZ235"),
        (55, "BCGJKPX46789"),
        (57, "AOQRVY0"),
        (60, "DHNU"),
        (70, "M"),
        (83, "Œ"),
        (88, "W"),
    }
        .SelectMany(group => group.Letters, (group, letter) => (letter, group.Width))
        .ToDictionary();

    /// <summary>
    /// The width of letters that aren't in the table, in percent of the font size. This is the average of non-Latin
    /// scripts.
    /// </summary>
    private const int OtherWidth = 34;

    public static int Count(string text) => new StringInfo(text).LengthInTextElements;

    public static IEnumerable<string> Of(string text)
    {
        for (var elements = StringInfo.GetTextElementEnumerator(text); elements.MoveNext(); )
        {
            yield return elements.GetTextElement();
        }
    }

    /// <summary>The width of a line on a tile, as a multiple of the font size.</summary>
    public static double WidthOf(string line) =>
        Of(line).Sum(letter => Widths.GetValueOrDefault(letter.Normalize(NormalizationForm.FormD)[0], OtherWidth))
        / 100.0;
}
