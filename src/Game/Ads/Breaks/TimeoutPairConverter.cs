using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>
/// Reads a pair from an object or from a string that contains the object as JSON. Other values are read as null.
/// </summary>
internal sealed class TimeoutPairConverter : JsonConverter<TimeoutPair>
{
    public override TimeoutPair? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        var value = JsonElement.ParseValue(ref reader);
        if (value.ValueKind == JsonValueKind.String)
        {
            value = JsonElement.Parse(value.GetString()!);
        }
        else if (value.ValueKind != JsonValueKind.Object)
        {
            return null;
        }

        return new TimeoutPair { StartTimeout = Seconds(value, "StartTimeout"), Timeout = Seconds(value, "Timeout") };
    }

    public override void Write(Utf8JsonWriter writer, TimeoutPair value, JsonSerializerOptions options)
    {
        writer.WriteStartObject();
        writer.WriteNumber("StartTimeout", value.StartTimeout);
        writer.WriteNumber("Timeout", value.Timeout);
        writer.WriteEndObject();
    }

    private static int Seconds(JsonElement pair, string key) =>
        pair.TryGetProperty(key, out var seconds) ? seconds.GetInt32() : 0;
}
