using System.Collections;

namespace Lexora.Configs;

/// <summary>
/// Tells a copy that no game can have written. Where two copies meet, the larger number and the later date stay for good, so that one
/// wrong value would never be got rid of.
/// </summary>
public static class PossibleValues
{
    /// <summary>Clocks are wrong by a century now and then, but not by ten.</summary>
    public const int LastYear = 2999;

    private const int Most = 1_000_000_000;

    /// <summary>For what is counted in billionths of a currency. A hundred of them can still be added up.</summary>
    private const long MostParts = 10_000_000_000_000_000;

    /// <summary>The first value in a record, or below it, that can't be; none when all can.</summary>
    public static string? FindFault(object record) => JsonRecord.FieldsOf(record.GetType())
        .Select(field => FindFault(field.Name, field.GetValue(record))).FirstOrDefault(static fault => fault != null);

    private static string? FindFault(string name, object? value) => value switch
    {
        // -1 stands for none.
        int and (< -1 or > Most) or long and (< -1 or > MostParts) or float and not (>= -1 and <= Most) => $"{name} {value}",
        string text when (name.Contains("Time") || name.Contains("Date")) && SavedDate.Read(text).Year > LastYear => $"{name} {text}",
        null or string or ValueType => null,
        IDictionary entries => FindFaultIn(name, entries.Values),
        IEnumerable entries => FindFaultIn(name, entries),
        _ => FindFault(value),
    };

    private static string? FindFaultIn(string name, IEnumerable entries) =>
        entries.Cast<object?>().Select(entry => FindFault(name, entry)).FirstOrDefault(static fault => fault != null);
}
