using System.Text.RegularExpressions;
using SkiaSharp;

namespace OrreryGames.Utils;

/// <summary>Colours inside texts.</summary>
public static class ColorExtensions
{
    /// <summary>Gives the colour codes of a text (#RRGGBB) these colours in turn, the last one to all that are left.</summary>
    public static string ReplaceColors(this string text, IReadOnlyList<SKColor> colors) =>
        text.ReplaceColors("#([A-Fa-f0-9]{6})", colors);

    /// <summary>Puts a colour code in place of everything that the pattern matches.</summary>
    public static string ReplaceColors(this string text, string pattern, IReadOnlyList<SKColor> colors)
    {
        var next = 0;
        return Regex.Replace(text, pattern, _ =>
        {
            var color = colors[Math.Min(next++, colors.Count - 1)];
            return $"#{color.Red:X2}{color.Green:X2}{color.Blue:X2}";
        });
    }
}
