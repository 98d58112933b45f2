/*
 * Wraps a Protobuf Value so that a property can be built from plain C# values, read back by type
 * and shown as text. The constructors choose the kind, and Type reports it, with None for the
 * default value. Simple kinds are read with It<T>(), structs and lists through their JSON text
 * with the other overload; the wrong overload throws. ToProtoValue gives the message itself and is
 * also what joins nested values into structs and lists.
 */
using Google.Protobuf.WellKnownTypes;
using Kind = Google.Protobuf.WellKnownTypes.Value.KindOneofCase;

namespace Skyloom;

/// <summary>
/// The value of a property: a number, string, bool, struct, list or null. The default value means that there is no
/// value, which is not the same as null.
/// </summary>
public readonly struct PropertyValue
{
    /// <summary>
    /// Null only in the default value. A property that holds null has a Value of the kind NullValue
    /// instead.
    /// </summary>
    private readonly Value? proto;

    public PropertyValue(bool value) => proto = Value.ForBool(value);

    public PropertyValue(double value) => proto = Value.ForNumber(value);

    public PropertyValue(int value) => proto = Value.ForNumber(value);

    /// <summary>
    /// Protobuf's Value has a single number kind, a double. Whole numbers up to 2^53 are held
    /// exactly, and Type doesn't show whether an int, long or double was given.
    /// </summary>
    public PropertyValue(long value) => proto = Value.ForNumber(value);

    /// <summary>
    /// A null string becomes an empty one, because Protobuf string fields reject null. Use Null()
    /// to express null.
    /// </summary>
    public PropertyValue(string? value) => proto = Value.ForString(value ?? "");

    public PropertyValue(IReadOnlyDictionary<string, PropertyValue>? value)
        : this(BuildStruct(value)) { }

    /// <summary>
    /// Null gives an empty list. An element that is a default value makes ToProtoValue throw, while
    /// Null() is a valid element.
    /// </summary>
    public PropertyValue(IReadOnlyList<PropertyValue>? value) =>
        proto = Value.ForList([.. (value ?? []).Select(element => element.ToProtoValue())]);

    internal PropertyValue(Struct value) => proto = Value.ForStruct(value);

    private PropertyValue(Value value) => proto = value;

    public Kind Type => proto?.KindCase ?? Kind.None;

    internal static PropertyValue Null() => new(Value.ForNull());

    /// <summary>Returns the value as a bool, double, long, int or string. Throws if it has another type.</summary>
    public T It<T>()
    {
        // Each arm is boxed as its own type, as the cast to T below unboxes only to the exact
        // type. That is why numbers are cast to long or int first, which drops the fraction: 2.9
        // read as int gives 2.
        object result = typeof(T) switch
        {
            var type when type == typeof(bool) => Require(Kind.BoolValue).BoolValue,
            var type when type == typeof(double) => Require(Kind.NumberValue).NumberValue,
            var type when type == typeof(long) => (long)Require(Kind.NumberValue).NumberValue,
            var type when type == typeof(int) => (int)Require(Kind.NumberValue).NumberValue,
            var type when type == typeof(string) => Require(Kind.StringValue).StringValue,
            var type => throw new InvalidOperationException(
                $"PropertyValue cannot be read as a simple type {type.Name}."
            ),
        };
        return (T)result;
    }

    /// <summary>Converts a struct or list from its JSON text.</summary>
    public T It<T>(Func<string, T> deserialize)
    {
        ArgumentNullException.ThrowIfNull(deserialize);
        // A default value and Null() count as simple too, so they throw here and deserialize
        // doesn't run.
        return IsSimpleType()
            ? throw new InvalidOperationException($"PropertyValue ({Type}) has no struct or list payload to convert.")
            : deserialize(Json());
    }

    /// <summary>Whether there is no value at all. This is false for <see cref="Null"/>.</summary>
    internal bool IsNull() => proto is null;

    internal bool IsSimpleType() => Type is not (Kind.StructValue or Kind.ListValue);

    internal Value ToProtoValue() =>
        proto ?? throw new InvalidOperationException($"Unknown PropertyValue type: {Type}");

    /// <summary>
    /// Numbers use the invariant culture, so 1.5 doesn't become "1,5" on some systems. A default
    /// value and Null() both appear as "nullvalue".
    /// </summary>
    public override string ToString() =>
        Type switch
        {
            Kind.NumberValue => proto!.NumberValue.ToString(CultureInfo.InvariantCulture),
            Kind.StringValue => $"\"{proto!.StringValue}\"",
            Kind.BoolValue => proto!.BoolValue ? "true" : "false",
            Kind.StructValue or Kind.ListValue => ReadableJson(),
            _ => "nullvalue",
        };

    /// <summary>
    /// A null dictionary gives an empty struct. A default value as a field throws in ToProtoValue,
    /// so a missing value can't slip in as null.
    /// </summary>
    private static Struct BuildStruct(IReadOnlyDictionary<string, PropertyValue>? value)
    {
        var result = new Struct();
        foreach (var (name, field) in value ?? new Dictionary<string, PropertyValue>())
        {
            if (string.IsNullOrEmpty(name))
            {
                throw new ArgumentException("A property name cannot be null or empty.", nameof(value));
            }

            result.Fields[name] = field.ToProtoValue();
        }

        return result;
    }

    /// <summary>
    /// Callers ask for a kind other than None, so a match proves that proto is set.
    /// </summary>
    private Value Require(Kind expected) =>
        Type == expected
            ? proto!
            : throw new InvalidOperationException($"PropertyValue is {Type}, cannot be read as {expected}.");

    private string Json() => JsonFormatter.Default.Format(proto);

    /// <summary>
    /// Puts a formatting error into the text, so that ToString doesn't throw for it. It&lt;T&gt;
    /// with a deserializer calls Json directly and lets the exception through.
    /// </summary>
    private string ReadableJson()
    {
        try
        {
            return Json();
        }
        catch (Exception exception)
        {
            return $"<unformattable {Type}: {exception.Message}>";
        }
    }
}
