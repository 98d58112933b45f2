using System.Security.Cryptography;

namespace OrreryGames.Utils;

/// <summary>String conversions.</summary>
public static class StringExtensions
{
    /// <summary>Parses a number. Returns -1 if the text isn't one.</summary>
    public static int ToInt(this string? text) => text.TryToInt(out var number) ? number : -1;

    public static bool TryToInt(this string? text, out int number)
    {
        if (int.TryParse(text, out number))
        {
            return true;
        }

        Log.Error("Failed To Parse text to int");
        return false;
    }

    /// <summary>Reverses the characters. Accents and emoji stay intact.</summary>
    public static string? ReverseString(this string? text)
    {
        if (string.IsNullOrEmpty(text))
        {
            return text;
        }

        var characters = new StringInfo(text);
        return string.Concat(
            Enumerable
                .Range(0, characters.LengthInTextElements)
                .Reverse()
                .Select(index => characters.SubstringByTextElements(index, 1))
        );
    }

    /// <summary>
    /// The start of a text, in at most <paramref name="maxLength"/> UTF-16 units. Emoji aren't cut in half.
    /// </summary>
    public static string Truncate(this string text, int maxLength) =>
        text.Length <= maxLength ? text
        : char.IsHighSurrogate(text[maxLength - 1]) ? text[..(maxLength - 1)]
        : text[..maxLength];

    /// <summary>
    /// Splits a text into parts of at most <paramref name="maxLength"/> UTF-16 units. Limits below 2 count as 2, so
    /// that emoji aren't cut in half.
    /// </summary>
    public static IEnumerable<string> SplitByLength(this string text, int maxLength)
    {
        for (var rest = text; rest.Length > 0; )
        {
            var part = rest.Truncate(Math.Max(2, maxLength));
            yield return part;
            rest = rest[part.Length..];
        }
    }

    /// <summary>Splits a text, including empty parts, and writes the parts to the console.</summary>
    public static List<string> ToListOfStrings(this string text, List<string> separators)
    {
        var parts = text.Split([.. separators], StringSplitOptions.None).ToList();
        parts.ForEach(Console.WriteLine);
        return parts;
    }

    /// <summary>Returns a random hexadecimal text of up to 32 digits.</summary>
    public static string GenerateRandomGuid(int length = 32) =>
        Convert.ToHexString(MD5.HashData(Guid.NewGuid().ToByteArray()))[..Math.Min(length, 32)];
}
