using System.Collections;

namespace Vex.RemoteConfigs;

/// <summary>
/// Looks at a settings record when values have arrived. Its amounts, prices and times are never below zero, and nothing that it gives or
/// sells is empty: a field with something that is keeps the value that it had.
/// </summary>
internal static class SettingsCheck
{
    /// <param name="former">Gives the record as it was before.</param>
    public static void KeepRight(AbstractConfig record, Func<AbstractConfig> former)
    {
        var checkedFields = JsonRecord.FillableOf(record.GetType())!.Where(field => !record.CanBeBelowZero(field.Name));
        if (checkedFields.Where(field => IsWrong(field.GetValue(record))).ToList() is not { Count: > 0 } wrong)
        {
            return;
        }

        var kept = former();
        wrong.ForEach(field => field.SetValue(record, field.GetValue(kept)));
        Log.Error($"[{record.GetType().Name}] Below zero or empty, and so kept as it was: {string.Join(", ", wrong.Select(static field => field.Name))}");
    }

    private static bool IsWrong(object? value) => value switch
    {
        null or string or bool => false,
        int number => number < 0,
        long number => number < 0,
        float number => !(number >= 0),
        double number => !(number >= 0),
        IGift { IsEmpty: true } => true,
        IDictionary table => table.Values.Cast<object?>().Any(IsWrong),
        IEnumerable list => list.Cast<object?>().Any(IsWrong),
        _ => JsonRecord.FillableOf(value.GetType())?.Any(field => IsWrong(field.GetValue(value))) == true,
    };
}
