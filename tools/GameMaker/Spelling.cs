using System.Globalization;
using System.Text;

namespace Lexora.GameMaker;

/// <summary>Splits words into letters and tiles, and compares letters as players do.</summary>
internal static class Spelling
{
    /// <summary>The Hindi virama. It joins a letter to the next one, so that both are read as one.</summary>
    private const char Virama = '\u094D';

    /// <summary>
    /// Splits a word into letters as readers perceive them, with their accents and joined letters. In Hindi, these are
    /// syllables.
    /// </summary>
    public static IReadOnlyList<string> Split(string text)
    {
        var letters = new List<string>();
        for (var elements = StringInfo.GetTextElementEnumerator(text); elements.MoveNext(); )
        {
            if (letters.Count > 0 && letters[^1].EndsWith(Virama))
            {
                letters[^1] += elements.GetTextElement();
            }
            else
            {
                letters.Add(elements.GetTextElement());
            }
        }

        return letters;
    }

    /// <summary>
    /// Splits a word into the tiles of an anagram. French and Spanish tiles have no accents, and an Arabic alif has no
    /// hamza, as in crosswords. Hindi vowel signs are tiles of their own, as on a keyboard.
    /// </summary>
    public static IReadOnlyList<string> SplitIntoTiles(string text, string language) =>
        language switch
        {
            "fr" or "es" => Split(
                RemoveMarks(text, static mark => mark is >= '\u0300' and <= '\u036F' and not '\u0303')
            ),
            "ar" => Split(
                string.Concat(text.Where(static letter => letter is not (>= '\u064B' and <= '\u0652')))
                    .Replace('أ', 'ا')
                    .Replace('إ', 'ا')
                    .Replace('آ', 'ا')
            ),
            "hi" => [.. Split(text).SelectMany(SplitVowelSign)],
            _ => Split(text),
        };

    /// <summary>
    /// Removes accents that many people leave out in capital letters, and similar marks of Arabic and Hindi letters.
    /// </summary>
    public static string RemoveAccents(string text) =>
        Ascii.IsValid(text)
            ? text
            : RemoveMarks(text, static mark =>
                    mark is (>= '\u0300' and <= '\u036F') or (>= '\u064B' and <= '\u0655') or '\u093C'
                )
                .Replace('\u0901', '\u0902');

    /// <summary>
    /// Whether players can read a word in letters of a puzzle. A letter without an accent can also mean one with an
    /// accent.
    /// </summary>
    public static bool CanBeReadAs(IReadOnlyList<string> letters, string word)
    {
        var written = Split(word);
        return written.Count == letters.Count
            && letters
                .Zip(written)
                .All(static pair => pair.First == pair.Second || pair.First == RemoveAccents(pair.Second));
    }

    private static string RemoveMarks(string text, Func<char, bool> isRemoved) =>
        string.Concat(text.Normalize(NormalizationForm.FormD).Where(mark => !isRemoved(mark))).Normalize();

    private static IEnumerable<string> SplitVowelSign(string syllable)
    {
        var index = syllable.AsSpan().IndexOfAnyInRange('\u093E', '\u094C');
        return index > 0 ? [syllable[..index], syllable[index..]] : [syllable];
    }
}
