using System.Diagnostics.CodeAnalysis;
using Google.Protobuf.WellKnownTypes;
using Kind = Google.Protobuf.WellKnownTypes.Value.KindOneofCase;

namespace Skyloom.Proto;

/// <summary>Converts between protobuf messages and plain .NET types.</summary>
public static class ProtoExtensions
{
    /// <summary>Converts a struct to plain values: double, string, bool, dictionary, list and null.</summary>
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

    /// <summary>Returns the struct as JSON; an empty string for null. Values without content become null.</summary>
    internal static string ToJson(this Struct? fields)
    {
        if (fields == null)
        {
            return "";
        }

        ReplaceEmptyValues(fields.Fields.Values);
        return JsonFormatter.Default.Format(fields);
    }

    /// <summary>Sets values without content to null, because the formatter throws for them.</summary>
    private static void ReplaceEmptyValues(IEnumerable<Value> values)
    {
        foreach (var value in values)
        {
            switch (value.KindCase)
            {
                case Kind.None:
                    value.NullValue = NullValue.NullValue;
                    break;
                case Kind.StructValue:
                    ReplaceEmptyValues(value.StructValue.Fields.Values);
                    break;
                case Kind.ListValue:
                    ReplaceEmptyValues(value.ListValue.Values);
                    break;
            }
        }
    }

    /// <summary>Sets each field for which the record has a value of the same name. All others remain unset.</summary>
    [UnconditionalSuppressMessage("Trimming", "IL2075", Justification = "Our own assemblies aren't trimmed.")]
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
