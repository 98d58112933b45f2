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
    public static ColorInfo Glazed(Glaze glaze) =>
        new()
        {
            Colors =
            [
                Entry(ColorType.Light, glaze.Light),
                Entry(ColorType.Medium, glaze.Medium),
                Entry(ColorType.Dark, glaze.Dark),
                Entry(ColorType.TextGradient1, glaze.Text),
                Entry(ColorType.TextGradient2, glaze.Text),
                Entry(ColorType.TextOutline, glaze.Light),
                Entry(ColorType.Shadow, glaze.Dark),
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
