namespace Lexora.Managers;

/// <content>Long texts on small tiles.</content>
public sealed partial class GameManager
{
    private const int MaxUnbrokenWordLength = 10;

    /// <summary>Breaks a text into two lines at most: between two words, or inside a single long one.</summary>
    public static string FormatTwoLineString(string input, int maxLineLength)
    {
        var text = input.Trim();
        var words = text.Split(' ');
        if (words.Length == 1)
        {
            return
                LevelsRepositoryService.WordsLanguage != Locally.DefaultLanguage
                && Letters(text) > MaxUnbrokenWordLength
                ? Hyphenate(text)
                : text;
        }

        if (
            words is [_, { Length: 1 }]
            || (words is [var left, var right] && Letters(left) + 1 + Letters(right) < maxLineLength)
        )
        {
            return text;
        }

        var first = words[0];
        var taken = 1;
        while (taken < words.Length - 1 && Letters(first) + 1 + Letters(words[taken]) < maxLineLength)
        {
            first += $" {words[taken++]}";
        }

        return $"{first}\n{string.Join(' ', words[taken..])}";
    }

    /// <summary>As a reader counts them, each with its marks.</summary>
    private static int Letters(string text) => new StringInfo(text).LengthInTextElements;

    private static string Hyphenate(string word)
    {
        if (word.IndexOf('-') is >= 0 and var hyphen)
        {
            return $"{word[..hyphen]}\n{word[(hyphen + 1)..]}";
        }

        // Never inside a letter with its marks, nor inside an emoji.
        var middle = StringInfo.ParseCombiningCharacters(word).Last(start => start <= word.Length / 2);
        return middle == 0 ? word : $"{word[..middle]}-\n{word[middle..]}";
    }
}
