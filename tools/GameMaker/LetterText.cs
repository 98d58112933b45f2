using System.Text;

namespace Lexora.GameMaker;

/// <summary>Letters of a mini-game that players could take for another word than the right one.</summary>
/// <param name="isAnyOrder">Whether players can put the letters in any order.</param>
/// <param name="shown">The word that players see at first. They know that it isn't the answer.</param>
internal sealed class LetterText(IReadOnlyList<string> letters, bool isAnyOrder = false, string? shown = null)
{
    /// <summary>
    /// The letters without accents, sorted if they can be in any order. It is the same for all words that can be read in
    /// them.
    /// </summary>
    public string Key { get; } =
        isAnyOrder ? Sort(RemoveAccents(string.Concat(letters))) : RemoveAccents(string.Concat(letters));

    /// <summary>The other word, or null if the dictionary has none.</summary>
    public string? Word { get; set; }

    /// <summary>Sorts letters. The mark in front distinguishes them from a word.</summary>
    public static string Sort(string text) => $"*{string.Concat(text.Order())}";

    /// <summary>
    /// Removes accents that many people leave out in capital letters, and similar marks of Arabic and Hindi letters.
    /// </summary>
    public static string RemoveAccents(string text)
    {
        if (Ascii.IsValid(text))
        {
            return text;
        }

        var plain = text.Normalize(NormalizationForm.FormD)
            .Where(static character =>
                character is not ((>= '\u0300' and <= '\u036F') or (>= '\u064B' and <= '\u0655') or '\u093C')
            );
        return string.Concat(plain).Replace('\u0901', '\u0902');
    }

    /// <summary>
    /// Whether players can read a word in these letters. A letter without an accent can also mean one with an accent.
    /// </summary>
    public bool CanBeReadAs(string word)
    {
        var written = LevelFile.Split(word).ToList();
        if (written.Count != letters.Count || word == shown)
        {
            return false;
        }

        var isSameOrder = letters.Zip(written).All(static pair => IsSame(pair.First, pair.Second));
        if (!isAnyOrder || isSameOrder)
        {
            // In the same order, the letters of an anagram are the right answer.
            return isSameOrder && !isAnyOrder;
        }

        // Match letters with an accent first, because they can only mean themselves.
        foreach (var letter in letters.OrderBy(static letter => RemoveAccents(letter) == letter))
        {
            var index = written.FindIndex(other => IsSame(letter, other));
            if (index < 0)
            {
                return false;
            }

            written.RemoveAt(index);
        }

        return true;
    }

    private static bool IsSame(string shown, string written) => shown == written || shown == RemoveAccents(written);
}
