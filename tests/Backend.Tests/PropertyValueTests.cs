/*
 * Pins down how a PropertyValue prints, converts and validates its content. The theory compares
 * ToString with exact log texts, and the two facts read values back through It and provoke the
 * refusals. The Nested value, a struct holding a list, serves both the text rows and the
 * conversion test, so both expect the same JSON-like text.
 */
using Skyloom;

namespace Lexora.Backend.Tests;

public sealed class PropertyValueTests
{
    private static readonly PropertyValue Nested = new(
        new Dictionary<string, PropertyValue> { ["sizes"] = new([new(1), new(2.5)]) }
    );

    /// <summary>
    /// Quotes inside a string are printed unescaped, so a"b becomes "a"b", and a default value
    /// prints as nullvalue rather than throwing.
    /// </summary>
    public static TheoryData<PropertyValue, string> Texts =>
        new()
        {
            { new(0.5), "0.5" },
            { new("a\"b"), "\"a\"b\"" },
            { new(true), "true" },
            { Nested, """{ "sizes": [ 1, 2.5 ] }""" },
            { default, "nullvalue" },
        };

    [Theory]
    [MemberData(nameof(Texts))]
    public void Analytics_property_values_have_readable_texts_for_the_log(PropertyValue value, string text) =>
        Assert.Equal(text, value.ToString());

    [Fact]
    public void Analytics_property_value_is_converted_only_to_a_compatible_type()
    {
        // Integer reads cut the fraction towards zero: 2.9 gives 2 and -2.9 gives -2, where
        // rounding would give 3 and -3.
        Assert.Equal(
            (2, -2L, 2.9),
            (new PropertyValue(2.9).It<int>(), new PropertyValue(-2.9).It<long>(), new PropertyValue(2.9).It<double>())
        );
        // 9007199254740993 is 2^53 + 1, which a double cannot hold, so it comes back as 2^53.
        Assert.Equal(9007199254740992, new PropertyValue(9007199254740993).It<long>());
        Assert.Equal("""{ "sizes": [ 1, 2.5 ] }""", Nested.It(json => json));

        Refuses("PropertyValue is NumberValue, cannot be read as BoolValue.", () => new PropertyValue(1).It<bool>());
        Refuses("PropertyValue cannot be read as a simple type Single.", () => new PropertyValue(1).It<float>());
        Refuses("PropertyValue (BoolValue) has no struct or list payload to convert.", () =>
            new PropertyValue(true).It(json => json)
        );

        static void Refuses(string message, Func<object> read) =>
            Assert.Equal(message, Assert.Throws<InvalidOperationException>(read).Message);
    }

    [Fact]
    public void Analytics_property_without_a_name_or_value_is_rejected()
    {
        // Only the start is compared because ArgumentException can append the parameter name to
        // its message.
        Assert.StartsWith(
            "A property name cannot be null or empty.",
            Assert
                .Throws<ArgumentException>(() =>
                    new PropertyValue(new Dictionary<string, PropertyValue> { [""] = new(1) })
                )
                .Message,
            StringComparison.Ordinal
        );
        // A default value can be printed on its own but is refused as a list element, already in
        // the constructor.
        Assert.Equal(
            "Unknown PropertyValue type: None",
            Assert.Throws<InvalidOperationException>(() => new PropertyValue([default(PropertyValue)])).Message
        );
    }
}
