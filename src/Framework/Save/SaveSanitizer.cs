using System.Collections;
using System.Reflection;

namespace Lexora.Configs;

/// <summary>
/// Takes out of a copy what no game can have written. Where two copies meet, the larger number and the later date stay for good, so that
/// one wrong value would never be got rid of.
/// </summary>
public static class SaveSanitizer
{
    /// <summary>Clocks are wrong by a century now and then, but not by ten.</summary>
    public const int MaxYear = 2999;

    private const int MaxValue = 1_000_000_000;

    /// <summary>For what is counted in billionths of a currency. A hundred of them can still be added up.</summary>
    private const long MaxBillionths = 10_000_000_000_000_000;

    /// <summary>Gives a record its usual value wherever it holds one that can't be, and tells where. All that stands beside it stays.</summary>
    public static IReadOnlyList<string> SetRight(object record)
    {
        var faults = new List<string>();
        SetRight(record, "", faults);
        return faults;
    }

    private static void SetRight(object record, string path, List<string> faults)
    {
        var defaultValue = JsonRecord.Create(record.GetType());
        foreach (
            var field in JsonRecord
                .FieldsOf(record.GetType())
                .Where(static field => !field.IsDefined(typeof(SkipValidationAttribute)))
        )
        {
            var (name, value) = (path + field.Name, field.GetValue(record));
            switch (value)
            {
                case null:
                    break;
                case IDictionary table:
                    foreach (
                        var key in table
                            .Keys.Cast<object>()
                            .Where(key => IsInvalid($"{name}.{key}", table[key]!, faults))
                            .ToArray()
                    )
                    {
                        table.Remove(key);
                    }

                    break;
                case IList list:
                    ResetInvalidEntries(list, name, faults);
                    break;
                case string or ValueType:
                    if (IsInvalid(name, value, faults))
                    {
                        field.SetValue(record, field.GetValue(defaultValue));
                    }

                    break;
                default:
                    SetRight(value, name + ".", faults);
                    break;
            }
        }
    }

    /// <summary>The place of a number may count, so there it becomes 0.</summary>
    private static void ResetInvalidEntries(IList list, string name, List<string> faults)
    {
        for (var i = 0; i < list.Count; i++)
        {
            switch (list[i])
            {
                case ValueType number when IsInvalid($"{name}[{i}]", number, faults):
                    list[i] = Convert.ChangeType(0, number.GetType(), CultureInfo.InvariantCulture);
                    break;
                case not (null or string or ValueType) and var entry:
                    SetRight(entry, $"{name}[{i}].", faults);
                    break;
            }
        }
    }

    private static bool IsInvalid(string name, object value, List<string> faults)
    {
        var isFault = value switch
        {
            // -1 stands for none.
            int
            and (< -1 or > MaxValue)
            or long
            and (< -1 or > MaxBillionths)
            or float
            and not (>= -1 and <= MaxValue) => true,
            string { Length: > 0 } text => (name.Contains("Time") || name.Contains("Date"))
                && (!SavedDate.TryRead(text, out var date) || date.Year > MaxYear),
            _ => false,
        };
        if (isFault)
        {
            faults.Add($"{name} {value}");
        }

        return isFault;
    }
}
