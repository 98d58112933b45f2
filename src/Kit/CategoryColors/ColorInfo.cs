using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>The set of colours of one category or one named use.</summary>
[JsonConverter(typeof(FlatColorConverter))]
public sealed class ColorInfo
{
    public List<ElementColorTypeData> Colors = [];

    /// <summary>The same colour in every part.</summary>
    public static ColorInfo Flat(SKColor color) =>
        new()
        {
            Colors =
            [
                .. Enum.GetValues<ColorType>().Where(type => type != ColorType.None).Select(type => Entry(type, color)),
            ],
        };

    /// <summary>What follows from a glaze: light and dark clay around it, and ink that can be read on it.</summary>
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
