/*
 * Holds a colour per ColorType and answers lookups by type. Flat gives each part one colour, while
 * Glazed derives the parts from a single glaze by mixing it with white or black. Both build their
 * entries through Entry, and GetColorByType searches the resulting list.
 */
using System.Text.Json.Serialization;
using Lexora.Engine;
using SkiaSharp;
using Vex.ColorSystem;

namespace Lexora.Configs;

/// <summary>The set of colours of one category or one named use.</summary>
[JsonConverter(typeof(FlatColorConverter))]
public sealed class ColorInfo
{
    public List<ElementColorTypeData> Colors = [];

    /// <summary>The same colour in every part.</summary>
    public static ColorInfo Flat(SKColor color) => new()
    {
        Colors = [.. Enum.GetValues<ColorType>().Where(type => type != ColorType.None).Select(type => Entry(type, color))],
    };

    /// <summary>What follows from a glaze: light and dark clay around it, and ink that can be read on it.</summary>
    public static ColorInfo Glazed(SKColor glaze)
    {
        // Mixed colours come out opaque, because Mix passes on only red, green and blue; the
        // Medium entry keeps the glaze unchanged, alpha included.
        var (light, dark, text) = (Mix(glaze, SKColors.White, 0.68f), Mix(glaze, SKColors.Black, 0.32f), Mix(glaze, SKColors.Black, 0.75f));
        return new()
        {
            Colors =
            [
                Entry(ColorType.Light, light),
                Entry(ColorType.Medium, glaze),
                Entry(ColorType.Dark, dark),
                Entry(ColorType.TextGradient1, text),
                Entry(ColorType.TextGradient2, text),
                Entry(ColorType.TextOutline, light),
                Entry(ColorType.Shadow, dark),
            ],
        };
    }

    public SKColor GetColorByType(ColorType type)
    {
        // None is answered with white before the search, so it logs no error, unlike a type that
        // is missing from the list.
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

    private static SKColor Mix(SKColor from, SKColor to, float part) => new(
        Mix(from.Red, to.Red, part),
        Mix(from.Green, to.Green, part),
        Mix(from.Blue, to.Blue, part));

    /// <summary>
    /// The added half makes the truncating cast round to nearest: 100 mixed 0.32 towards 0 gives
    /// 68.5, hence 68. With part from 0 to 1 the sum stays below 256, so the cast can't overflow.
    /// </summary>
    private static byte Mix(byte from, byte to, float part) => (byte)(from + (to - from) * part + 0.5f);
}
