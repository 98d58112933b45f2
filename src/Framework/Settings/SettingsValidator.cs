using System.Collections;
using System.Reflection;

namespace Vex.RemoteConfigs;

/// <summary>
/// Looks at a settings record when values have arrived. What can't be right are amounts below zero, numbers that are none or longer than
/// any time, and gifts that give nothing: such a value keeps what it was, and such a row leaves its table, alone.
/// </summary>
internal static class SettingsValidator
{
    /// <param name="previous">The record as it was before.</param>
    /// <param name="faults">Learns what was wrong.</param>
    public static void RevertInvalid(object record, object previous, List<string> faults, string path = "")
    {
        foreach (var field in JsonRecord.GetFillableFields(record.GetType())!)
        {
            var (value, name) = (field.GetValue(record), path + field.Name);
            if (value != null && JsonRecord.GetFillableFields(value.GetType()) != null)
            {
                RevertInvalid(
                    value,
                    field.GetValue(previous) ?? JsonRecord.Create(value.GetType()),
                    faults,
                    $"{name}."
                );
            }
            else if (!IsValid(value, field.IsDefined(typeof(NonNegativeAttribute)), name, faults))
            {
                faults.Add($"{name}: it can't be right");
                field.SetValue(record, field.GetValue(previous));
            }
        }
    }

    private static bool IsValid(object? value, bool isAmount, string path, List<string> faults) =>
        value switch
        {
            null or string or bool => true,
            int number => number >= 0 || !isAmount,
            float or double => Convert.ToSingle(value) is var number
                && Math.Abs(number) <= int.MaxValue
                && (number >= 0 || !isAmount),
            IGift { IsEmpty: true } => false,
            IDictionary table => table.Values.Cast<object?>().All(entry => IsValid(entry, isAmount, path, faults)),
            IList { IsFixedSize: false } rows when rows.Count > 0 && rows[0] is not ValueType => RemoveInvalidRows(
                rows,
                path,
                faults
            ),
            IEnumerable list => list.Cast<object?>().All(entry => IsValid(entry, isAmount, path, faults)),
            _ => (JsonRecord.GetFillableFields(value.GetType()) ?? []).All(field =>
                IsValid(
                    field.GetValue(value),
                    field.IsDefined(typeof(NonNegativeAttribute)),
                    $"{path}.{field.Name}",
                    faults
                )
            ),
        };

    /// <summary>Whether any row is right. The others leave.</summary>
    private static bool RemoveInvalidRows(IList rows, string path, List<string> faults)
    {
        for (var place = rows.Count - 1; place >= 0; place--)
        {
            if (!IsValid(rows[place], false, $"{path}[{place}]", faults))
            {
                faults.Add($"{path}[{place}]: it can't be right");
                rows.RemoveAt(place);
            }
        }

        return rows.Count > 0;
    }
}
