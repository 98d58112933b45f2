using System.Text.Json.Serialization;

namespace Vex.Json;

/// <summary>Writes the members of enumerations as their numbers, and reads them by name too, for people who edit files.</summary>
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
            : throw new JsonException($"\"{name}\" is none of {string.Join(", ", Enum.GetNames(type))}.");
    }

    public override void Write(Utf8JsonWriter writer, object value, JsonSerializerOptions options) =>
        writer.WriteNumberValue(Convert.ToInt32(value));

    /// <summary>The enumeration, also of a field that may have none of its members.</summary>
    private static Type UnwrapNullable(Type type) => Nullable.GetUnderlyingType(type) ?? type;
}
