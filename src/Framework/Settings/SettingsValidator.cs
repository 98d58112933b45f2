using System.Collections;
using System.Reflection;

namespace Vex.RemoteConfigs;

/// <summary>
/// Checks the new values of a settings record. Negative amounts, numbers that are NaN or exceed the range of int, and
/// empty gifts are invalid. An invalid value keeps its previous value, and an invalid row is removed from its table.
/// All other values are applied.
/// </summary>
internal static class SettingsValidator
{
    /// <param name="previous">Copy of the record before the change.</param>
    /// <param name="errors">Receives a message for each invalid value.</param>
    public static void RevertInvalid(object record, object previous, List<string> errors, string path = "")
    {
        foreach (var field in JsonRecord.GetFillableFields(record.GetType())!)
        {
            var value = field.GetValue(record);
            var name = path + field.Name;
            if (value != null && JsonRecord.GetFillableFields(value.GetType()) != null)
            {
                RevertInvalid(
                    value,
                    field.GetValue(previous) ?? JsonRecord.Create(value.GetType()),
                    errors,
                    $"{name}."
                );
            }
            else if (!IsValid(value, field.IsDefined(typeof(NonNegativeAttribute)), name, errors))
            {
                errors.Add($"{name}: invalid value");
                field.SetValue(record, field.GetValue(previous));
            }
        }
    }

    private static bool IsValid(object? value, bool isAmount, string path, List<string> errors) =>
        value switch
        {
            null or string or bool => true,
            int number => number >= 0 || !isAmount,
            float or double => Convert.ToSingle(value) is var number
                && Math.Abs(number) <= int.MaxValue
                && (number >= 0 || !isAmount),
            IGift { IsEmpty: true } => false,
            IDictionary table => table.Values.Cast<object?>().All(entry => IsValid(entry, isAmount, path, errors)),
            IList { IsFixedSize: false } rows when rows.Count > 0 && rows[0] is not ValueType => RemoveInvalidRows(
                rows,
                path,
                errors
            ),
            IEnumerable list => list.Cast<object?>().All(entry => IsValid(entry, isAmount, path, errors)),
            _ => (JsonRecord.GetFillableFields(value.GetType()) ?? []).All(field =>
                IsValid(
                    field.GetValue(value),
                    field.IsDefined(typeof(NonNegativeAttribute)),
                    $"{path}.{field.Name}",
                    errors
                )
            ),
        };

    /// <summary>Removes invalid rows. Returns whether any rows are left.</summary>
    private static bool RemoveInvalidRows(IList rows, string path, List<string> errors)
    {
        for (var index = rows.Count - 1; index >= 0; index--)
        {
            if (!IsValid(rows[index], false, $"{path}[{index}]", errors))
            {
                errors.Add($"{path}[{index}]: invalid value");
                rows.RemoveAt(index);
            }
        }

        return rows.Count > 0;
    }
}
