namespace Lexora.Managers;

/// <content>Breaks long words and titles into two lines.</content>
public sealed partial class GameManager
{
    private const int MaxUnbrokenWordLength = 10;

    /// <summary>Breaks a text into at most two lines, between words or inside a single long word.</summary>
    public static string FormatTwoLineString(string input, int maxLineLength)
    {
        var text = input.Trim();
        var words = text.Split(' ');
        if (words.Length == 1)
        {
            return
                LevelsRepositoryService.WordsLanguage != Locally.DefaultLanguage
                && CountLetters(text) > MaxUnbrokenWordLength
                ? Hyphenate(text)
                : text;
        }

        if (
            words is [_, { Length: 1 }]
            || (words is [var left, var right] && CountLetters(left) + 1 + CountLetters(right) < maxLineLength)
        )
        {
            return text;
        }

        var first = words[0];
        var taken = 1;
        while (taken < words.Length - 1 && CountLetters(first) + 1 + CountLetters(words[taken]) < maxLineLength)
        {
            first += $" {words[taken++]}";
        }

        return $"{first}\n{string.Join(' ', words[taken..])}";
    }

    /// <summary>Returns the number of letters. A letter and its combining marks count as one.</summary>
    private static int CountLetters(string text) => new StringInfo(text).LengthInTextElements;

    private static string Hyphenate(string word)
    {
        if (word.IndexOf('-') is >= 0 and var hyphen)
        {
            return $"{word[..hyphen]}\n{word[(hyphen + 1)..]}";
        }

        // Don't separate a letter from its combining marks, and don't split an emoji.
        var middle = StringInfo.ParseCombiningCharacters(word).Last(start => start <= word.Length / 2);
        return middle == 0 ? word : $"{word[..middle]}-\n{word[middle..]}";
    }
}
