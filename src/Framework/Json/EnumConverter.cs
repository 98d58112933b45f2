using System.Text.Json.Serialization;

namespace Vex.Json;

/// <summary>
/// Writes enum values as numbers. Reads numbers and names, because names are easier to use in files that are edited by
/// hand.
/// </summary>
internal sealed class EnumConverter : JsonConverter<object>
{
    public override bool CanConvert(Type type) => UnwrapNullable(type).IsEnum;

    public override object Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        type = UnwrapNullable(type);
        if (reader.TokenType != JsonTokenType.String)
        {
            return Enum.ToObject(type, reader.GetInt32());
        }

        var name = reader.GetString();
        return Enum.TryParse(type, name, ignoreCase: true, out var member)
            ? member
            : throw new JsonException($"\"{name}\" is not one of {string.Join(", ", Enum.GetNames(type))}.");
    }

    public override void Write(Utf8JsonWriter writer, object value, JsonSerializerOptions options) =>
        writer.WriteNumberValue(Convert.ToInt32(value));

    private static Type UnwrapNullable(Type type) => Nullable.GetUnderlyingType(type) ?? type;
}
