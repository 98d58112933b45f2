using System.Diagnostics.CodeAnalysis;
using Google.Protobuf.WellKnownTypes;
using Kind = Google.Protobuf.WellKnownTypes.Value.KindOneofCase;

namespace Skyloom.Proto;

/// <summary>Between messages and what the client's callers know.</summary>
public static class ProtoExtensions
{
    /// <summary>A struct as plain values: doubles, texts, bools, dictionaries, lists and nulls.</summary>
    public static Dictionary<string, object?> ToDictionary(this Struct? fields) =>
        fields?.Fields.ToDictionary(field => field.Key, field => field.Value.ToObject()) ?? [];

    public static List<object?> ToObjectList(this IEnumerable<Value> values) => [.. values.Select(ToObject)];

    public static object? ToObject(this Value value) =>
        value.KindCase switch
        {
            Kind.NumberValue => value.NumberValue,
            Kind.StringValue => value.StringValue,
            Kind.BoolValue => value.BoolValue,
            Kind.StructValue => value.StructValue.ToDictionary(),
            Kind.ListValue => value.ListValue.Values.ToObjectList(),
            _ => null,
        };

    /// <summary>The message as JSON text; none is the empty text.</summary>
    internal static string ToJson(this IMessage? message) =>
        message is null ? "" : JsonFormatter.Default.Format(message);

    /// <summary>Sets every field for which the record has a value under the same name. The others stay unset.</summary>
    [UnconditionalSuppressMessage("Trimming", "IL2075", Justification = "All of our own assemblies are kept whole.")]
    internal static T SetFieldsFrom<T>(this T message, object record)
        where T : IMessage<T>
    {
        foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
        {
            if (record.GetType().GetProperty(field.PropertyName)?.GetValue(record) is { } value)
            {
                field.Accessor.SetValue(message, value);
            }
        }

        return message;
    }
}
