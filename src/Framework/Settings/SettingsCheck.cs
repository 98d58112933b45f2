using System.Collections;
using System.Reflection;

namespace Vex.RemoteConfigs;

/// <summary>
/// Looks at a settings record when values have arrived. What can't be right are amounts below zero, numbers that are none or longer than
/// any time, and gifts that give nothing: such a value keeps what it was, and such a row leaves its table, alone.
/// </summary>
internal static class SettingsCheck
{
    /// <param name="former">The record as it was before.</param>
    /// <param name="faults">Learns what was wrong.</param>
    public static void KeepRight(object record, object former, List<string> faults, string path = "")
    {
        foreach (var field in JsonRecord.FillableOf(record.GetType())!)
        {
            var (value, name) = (field.GetValue(record), path + field.Name);
            if (value != null && JsonRecord.FillableOf(value.GetType()) != null)
            {
                KeepRight(value, field.GetValue(former) ?? JsonRecord.Create(value.GetType()), faults, $"{name}.");
            }
            else if (!IsRight(value, field.IsDefined(typeof(AmountAttribute)), name, faults))
            {
                faults.Add($"{name}: it can't be right");
                field.SetValue(record, field.GetValue(former));
            }
        }
    }

    private static bool IsRight(object? value, bool isAmount, string path, List<string> faults) =>
        value switch
        {
            null or string or bool => true,
            int number => number >= 0 || !isAmount,
            float or double => Convert.ToSingle(value) is var number
                && Math.Abs(number) <= int.MaxValue
                && (number >= 0 || !isAmount),
            IGift { IsEmpty: true } => false,
            IDictionary table => table.Values.Cast<object?>().All(entry => IsRight(entry, isAmount, path, faults)),
            IList { IsFixedSize: false } rows when rows.Count > 0 && rows[0] is not ValueType => KeepRows(
                rows,
                path,
                faults
            ),
            IEnumerable list => list.Cast<object?>().All(entry => IsRight(entry, isAmount, path, faults)),
            _ => (JsonRecord.FillableOf(value.GetType()) ?? []).All(field =>
                IsRight(field.GetValue(value), field.IsDefined(typeof(AmountAttribute)), $"{path}.{field.Name}", faults)
            ),
        };

    /// <summary>Whether any row is right. The others leave.</summary>
    private static bool KeepRows(IList rows, string path, List<string> faults)
    {
        for (var place = rows.Count - 1; place >= 0; place--)
        {
            if (!IsRight(rows[place], false, $"{path}[{place}]", faults))
            {
                faults.Add($"{path}[{place}]: it can't be right");
                rows.RemoveAt(place);
            }
        }

        return rows.Count > 0;
    }
}
