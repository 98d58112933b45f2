using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Lexora.Configs;

/// <summary>Serializes a category's colors as a single color, from which the others are derived when loading.</summary>
internal sealed class ColorShadesConverter : JsonConverter<CategoryColorInfoSO>
{
    public override CategoryColorInfoSO Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        CategoryColorInfoSO.Of(
            JsonSerializer.Deserialize(ref reader, (JsonTypeInfo<SKColor>)options.GetTypeInfo(typeof(SKColor)))
        );

    public override void Write(Utf8JsonWriter writer, CategoryColorInfoSO value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(
            writer,
            value.info.color.GetColorByType(ColorType.Medium),
            (JsonTypeInfo<SKColor>)options.GetTypeInfo(typeof(SKColor))
        );
}
