using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>The colors of the parts of one category, or of one element of the board.</summary>
[JsonConverter(typeof(FlatColorConverter))]
public sealed class ColorInfo
{
    public List<ElementColorTypeData> Colors = [];

    /// <summary>Uses the same color for all parts.</summary>
    public static ColorInfo Flat(SKColor color) =>
        new()
        {
            Colors =
            [
                .. Enum.GetValues<ColorType>().Where(type => type != ColorType.None).Select(type => Entry(type, color)),
            ],
        };

    /// <summary>Derives the colors of all parts from a color's shades.</summary>
    public static ColorInfo FromShades(ColorShades shades) =>
        new()
        {
            Colors =
            [
                Entry(ColorType.Light, shades.Light),
                Entry(ColorType.Medium, shades.Medium),
                Entry(ColorType.Dark, shades.Dark),
                Entry(ColorType.TextGradient1, shades.Text),
                Entry(ColorType.TextGradient2, shades.Text),
                Entry(ColorType.TextOutline, shades.Light),
                Entry(ColorType.Shadow, shades.Dark),
            ],
        };

    public SKColor GetColorByType(ColorType type)
    {
        if (type == ColorType.None)
        {
            return SKColors.White;
        }

        if (Colors.Find(entry => entry.Type == type) is { } found)
        {
            return found.Color;
        }

        Log.Error($"[ColorInfo] Color type {type} not found in Colors list.");
        return SKColors.White;
    }

    private static ElementColorTypeData Entry(ColorType type, SKColor color) => new() { Type = type, Color = color };
}
