using Google.Protobuf.WellKnownTypes;
using Kind = Google.Protobuf.WellKnownTypes.Value.KindOneofCase;

namespace Skyloom.Tallybay.Capture;

/// <summary>
/// Builds the message with which the platform removes properties. It has the same structure as the properties, but null
/// instead of their values. Empty branches are omitted.
/// </summary>
internal static class UnsetTree
{
    public static Value? Of(PropertyValue property) =>
        property.Type == Kind.StructValue ? Of(property.ToProtoValue()) : null;

    private static Value? Of(Value value) =>
        value.KindCase switch
        {
            Kind.StructValue => OfStruct(value.StructValue),
            Kind.ListValue => OfList(value.ListValue.Values),
            Kind.None => null,
            _ => Value.ForNull(),
        };

    private static Value? OfStruct(Struct source)
    {
        var tree = new Struct();
        foreach (var (name, value) in source.Fields)
        {
            if (Of(value) is { } branch)
            {
                tree.Fields[name] = branch;
            }
        }

        return tree.Fields.Count > 0 ? Value.ForStruct(tree) : null;
    }

    /// <summary>
    /// Converts a list. If it contains only simple values, the result is a single null. Otherwise, its structs and
    /// lists are converted, its strings become nulls, and its other values are omitted.
    /// </summary>
    private static Value? OfList(IReadOnlyCollection<Value> elements)
    {
        if (elements.Count > 0 && !elements.Any(IsComplex))
        {
            return Value.ForNull();
        }

        var branches = elements
            .Where(element => IsComplex(element) || element.KindCase == Kind.StringValue)
            .Select(Of)
            .OfType<Value>()
            .ToArray();
        return branches.Length > 0 ? Value.ForList(branches) : null;
    }

    private static bool IsComplex(Value value) => value.KindCase is Kind.StructValue or Kind.ListValue;
}
