using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Lexora.Configs;

/// <summary>Stores the colors of an element as a single color.</summary>
internal sealed class FlatColorConverter : JsonConverter<ColorInfo>
{
    public override ColorInfo Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        ColorInfo.Flat(
            JsonSerializer.Deserialize(ref reader, (JsonTypeInfo<SKColor>)options.GetTypeInfo(typeof(SKColor)))
        );

    public override void Write(Utf8JsonWriter writer, ColorInfo value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(
            writer,
            value.GetColorByType(ColorType.Medium),
            (JsonTypeInfo<SKColor>)options.GetTypeInfo(typeof(SKColor))
        );
}
