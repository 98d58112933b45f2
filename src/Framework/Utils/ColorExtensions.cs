using System.Text.RegularExpressions;
using SkiaSharp;

namespace OrreryGames.Utils;

/// <summary>Conversions of colors, and of color codes in texts.</summary>
public static class ColorExtensions
{
    /// <summary>
    /// Replaces the color codes (#RRGGBB) in the text with the given colors, in order. The last color replaces all
    /// remaining codes.
    /// </summary>
    public static string ReplaceColors(this string text, IReadOnlyList<SKColor> colors) =>
        text.ReplaceColors("#([A-Fa-f0-9]{6})", colors);

    /// <summary>Replaces each match of the pattern with a color code.</summary>
    public static string ReplaceColors(this string text, string pattern, IReadOnlyList<SKColor> colors)
    {
        var next = 0;
        return Regex.Replace(text, pattern, _ =>
        {
            var color = colors[Math.Min(next++, colors.Count - 1)];
            return $"#{color.Red:X2}{color.Green:X2}{color.Blue:X2}";
        });
    }

    /// <summary>Finds the first color tag in a text with markup. The indexes are -1 if there is none.</summary>
    public static bool TryGetColorFormatterIndexes(this string text, out int start, out int end)
    {
        var match = Regex.Match(text, "<color=#([A-Fa-f0-9]{6})>");
        (start, end) = match.Success ? (match.Index, match.Index + match.Length) : (-1, -1);
        return match.Success;
    }

    public static SKColor NewColorWithAlpha(this SKColor color, float alpha) =>
        color.WithAlpha((byte)MathF.Round(alpha * 255));

    public static SKColor SetColor(this SKColor changed, SKColor color, bool keepAlpha = false) =>
        keepAlpha ? color.WithAlpha(changed.Alpha) : color;

    /// <summary>
    /// Returns an opaque color with the same hue and saturation, and the given brightness from 0 to 1.
    /// </summary>
    public static SKColor SetBrightness(this SKColor color, float brightness)
    {
        color.ToHsv(out var hue, out var saturation, out _);
        return SKColor.FromHsv(hue, saturation, brightness * 100);
    }

    /// <summary>The hue, from 0 to 1.</summary>
    public static float Hue(this SKColor color) => color.Hue / 360;

    /// <summary>
    /// Returns a color with a random hue. The same seed always gives the same color, except for -1, which gives a new
    /// color each time.
    /// </summary>
    public static SKColor RandomColor(int seed = -1, float saturation = 1, float value = 1) =>
        SKColor.FromHsv(
            (seed == -1 ? Random.Shared : new Random(seed)).NextSingle() * 360,
            saturation * 100,
            value * 100
        );
}
