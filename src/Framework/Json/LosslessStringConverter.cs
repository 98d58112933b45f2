using System.Text;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;

namespace Vex.Json;

/// <summary>
/// Reads and writes any string unchanged, even one with a lone surrogate, which the serializer itself rejects.
/// </summary>
internal sealed class LosslessStringConverter : JsonConverter<string>
{
    // Regex.Unescape handles all escape sequences of JSON, and the reader has already validated them.
    public override string? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        reader.ValueIsEscaped ? Regex.Unescape(Encoding.UTF8.GetString(reader.ValueSpan)) : reader.GetString();

    public override void Write(Utf8JsonWriter writer, string value, JsonSerializerOptions options)
    {
        if (value.Any(char.IsSurrogate))
        {
            writer.WriteRawValue($"\"{string.Concat(value.Select(Escape))}\"");
        }
        else
        {
            writer.WriteStringValue(value);
        }
    }

    public override string ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        reader.GetString()!;

    public override void WriteAsPropertyName(Utf8JsonWriter writer, string value, JsonSerializerOptions options) =>
        writer.WritePropertyName(value);

    private static string Escape(char unit) => char.IsAsciiLetterOrDigit(unit) ? $"{unit}" : $"\\u{(int)unit:x4}";
}
