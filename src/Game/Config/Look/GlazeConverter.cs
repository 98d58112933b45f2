/*
 * Reads a category from a single colour, from which ColorInfo.Glazed derives the others. Write
 * stores only the Medium colour, which Glazed keeps unmixed, so a category that was read gets its
 * glaze back, but separately edited shades are lost.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using SkiaSharp;
using Vex.ColorSystem;

namespace Lexora.Configs;

/// <summary>In the settings a category has only its glaze.</summary>
internal sealed class GlazeConverter : JsonConverter<CategoryColorInfoSO>
{
    public override CategoryColorInfoSO Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        var glaze = JsonSerializer.Deserialize<SKColor>(ref reader, options);
        return new() { info = new() { color = ColorInfo.Glazed(glaze), tile = glaze.ToString(), category = glaze.ToString() } };
    }

    public override void Write(Utf8JsonWriter writer, CategoryColorInfoSO value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, value.info.color.GetColorByType(ColorType.Medium), options);
}
