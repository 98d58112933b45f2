/*
 * Turns a colour text into an SKColor and remembers the result under the exact text. Parse looks
 * in the cache first and calls Read on a miss, which tries hexadecimal digits, then the function
 * pattern, then the names. Matching is case-sensitive except for hexadecimal digits.
 */
using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>Parses CSS colors: hexadecimal, "rgb()" and "rgba()", and a few names.</summary>
internal static partial class CssColor
{
    private static readonly ConcurrentDictionary<string, SKColor> ParsedColors = new();

    /// <summary>Returns black if the text is invalid.</summary>
    public static SKColor Parse(string text)
    {
        if (!ParsedColors.TryGetValue(text, out var color))
        {
            // Keeps a page that animates its colours from growing the cache without end.
            if (ParsedColors.Count > 1000)
            {
                ParsedColors.Clear();
            }

            ParsedColors[text] = color = Read(text);
        }

        return color;
    }

    private static SKColor Read(string text)
    {
        if (text is ['#', .. var digits] && digits.All(char.IsAsciiHexDigit))
        {
            // Short forms double each digit: "f80" becomes "ff8800". A fourth or eighth digit
            // belongs to the alpha part.
            var full = digits.Length is 3 or 4
                ? string.Concat(digits.Select(static digit => new string(digit, 2)))
                : digits;
            return full.Length is 6 or 8
                ? new(Part(0), Part(1), Part(2), full.Length == 8 ? Part(3) : (byte)255)
                : SKColors.Black;

            byte Part(int index) => Convert.ToByte(full.Substring(2 * index, 2), 16);
        }

        if (Function().Match(text) is not { Success: true } parts)
        {
            return text switch
            {
                "transparent" => SKColor.Empty,
                "white" => SKColors.White,
                _ => SKColors.Black,
            };
        }

        var values = parts.Groups["value"].Captures.Select(Number).ToArray();
        // A value that isn't a plain number, such as "50%", makes the whole colour black.
        return values.Any(float.IsNaN)
            ? SKColors.Black
            : new(
                ToByte(values[0]),
                ToByte(values[1]),
                ToByte(values[2]),
                values.Length > 3 ? ToByte(values[3] * 255) : (byte)255
            );

        static float Number(Capture value) =>
            float.TryParse(value.ValueSpan, CultureInfo.InvariantCulture, out var number) ? number : float.NaN;
        // Out-of-range values are clamped, so 300 becomes 255. An alpha of 0.5 arrives as 127.5
        // and becomes 128.
        static byte ToByte(float value) => (byte)Math.Clamp(MathF.Round(value), 0, 255);
    }

    [GeneratedRegex(@"^rgba?\(\s*(?<value>[^\s,/()]+)(?:[\s,/]+(?<value>[^\s,/()]+)){2,3}\s*\)$")]
    private static partial Regex Function();
}
