using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>Reads colours as pages write them.</summary>
internal static partial class CssColor
{
    private static readonly ConcurrentDictionary<string, SKColor> ParsedColors = new();

    /// <summary>Black for what is no colour.</summary>
    public static SKColor Parse(string text)
    {
        if (!ParsedColors.TryGetValue(text, out var color))
        {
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
            var full = digits.Length is 3 or 4
                ? string.Concat(digits.Select(static digit => new string(digit, 2)))
                : digits;
            return full.Length is 6 or 8
                ? new(Part(0), Part(1), Part(2), full.Length == 8 ? Part(3) : (byte)255)
                : SKColors.Black;

            byte Part(int place) => Convert.ToByte(full.Substring(2 * place, 2), 16);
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
        return values.Any(float.IsNaN)
            ? SKColors.Black
            : new(
                Whole(values[0]),
                Whole(values[1]),
                Whole(values[2]),
                values.Length > 3 ? Whole(values[3] * 255) : (byte)255
            );

        static float Number(Capture value) =>
            float.TryParse(value.ValueSpan, CultureInfo.InvariantCulture, out var number) ? number : float.NaN;
        static byte Whole(float value) => (byte)Math.Clamp(MathF.Round(value), 0, 255);
    }

    [GeneratedRegex(@"^rgba?\(\s*(?<value>[^\s,/()]+)(?:[\s,/]+(?<value>[^\s,/()]+)){2,3}\s*\)$")]
    private static partial Regex Function();
}
