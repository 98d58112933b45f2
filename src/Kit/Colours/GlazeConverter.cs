using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>In the settings a category has only its glaze.</summary>
internal sealed class GlazeConverter : JsonConverter<CategoryColorInfoSO>
{
    public override CategoryColorInfoSO Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        CategoryColorInfoSO.Of(JsonSerializer.Deserialize<SKColor>(ref reader, options));

    public override void Write(Utf8JsonWriter writer, CategoryColorInfoSO value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, value.info.color.GetColorByType(ColorType.Medium), options);
}
