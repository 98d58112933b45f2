using System.Text.Json.Serialization;
using SkiaSharp;

namespace Vex.Json;

/// <summary>Converts colors to and from hexadecimal text: "#F28C74", or "#80F28C74" with the opacity first.</summary>
internal sealed class ColorConverter : JsonConverter<SKColor>
{
    public override SKColor Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        SKColor.TryParse(reader.GetString(), out var color)
            ? color
            : throw new JsonException($"\"{reader.GetString()}\" is not a color such as \"#F28C74\".");

    public override void Write(Utf8JsonWriter writer, SKColor value, JsonSerializerOptions options) =>
        writer.WriteStringValue(value.ToString());
}
