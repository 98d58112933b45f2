/*
 * Turns a settings record into text with one line for each field, a title and a value separated by
 * a tab. Line breaks and tabs inside values become spaces, since they would otherwise start a new
 * row or column.
 */
using System.Collections;

namespace Vex.RemoteConfigs;

/// <summary>Formats a settings record as lines that can be pasted into a spreadsheet.</summary>
internal static class SheetExport
{
    public static string Lines(AbstractConfig record) =>
        string.Join(
                '\n',
                JsonRecord
                    .FieldsOf(record.GetType())
                    .Where(static field => field.DeclaringType != typeof(AbstractConfig))
                    .Select(field => $"{Title(field.Name)}\t{Cell(field.GetValue(record))}")
            )
            .TrimEnd();

    /// <summary>
    /// Drops leading underscores and capitalizes the first letter, so "_maxLives" becomes
    /// "MaxLives". The name needs at least one other character than underscores.
    /// </summary>
    private static string Title(string name)
    {
        name = name.TrimStart('_');
        return char.ToUpperInvariant(name[0]) + name[1..];
    }

    /// <summary>
    /// Strings must be matched before IEnumerable, or they would be split into letters. A list of 1
    /// and 2 gives "1, 2"; lists inside a list become JSON, which keeps their commas apart from the
    /// outer ones.
    /// </summary>
    private static string Cell(object? value) =>
        value switch
        {
            null => "",
            string text => OneLine(text),
            bool on => on ? "1" : "0",
            Enum member => member.ToString(),
            IFormattable number => number.ToString(null, CultureInfo.InvariantCulture),
            IEnumerable list => OneLine(
                string.Join(", ", list.Cast<object?>().Select(item => item is IList ? Json(item) : Cell(item)))
            ),
            _ => Json(value),
        };

    private static string Json(object value) => OneLine(JsonRecord.Write(new SheetValueWrapper { value = value }));

    private static string OneLine(string text) => text.Replace('\r', ' ').Replace('\n', ' ').Replace('\t', ' ');
}

/// <summary>Wrapper for values that are written as JSON.</summary>
internal sealed class SheetValueWrapper
{
    public object? value;
}
