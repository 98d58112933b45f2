using System.Collections;
using System.Reflection;

namespace Lexora.Configs;

/// <summary>
/// Removes values from a cloud save that the game can't have written. A merge keeps the larger number and the later
/// date, so one invalid value would otherwise stay on all devices forever.
/// </summary>
public static class SaveSanitizer
{
    /// <summary>
    /// The last valid year. It is far in the future, so that dates from a device with a wrong clock count as valid.
    /// </summary>
    public const int MaxYear = 2999;

    private const int MaxValue = 1_000_000_000;

    /// <summary>
    /// Maximum amount of money, in billionths of a dollar or other currency unit. The sum of 100 such amounts still
    /// fits into a long.
    /// </summary>
    private const long MaxBillionths = 10_000_000_000_000_000;

    /// <summary>
    /// Resets invalid values to their defaults: numbers below -1 or above the maximum of their type, and fields with
    /// <see cref="DateTextAttribute"/> that hold no date. Fields with <see cref="SkipValidationAttribute"/> stay as
    /// they are.
    /// </summary>
    /// <returns>The path and the value of each field that was reset.</returns>
    public static IReadOnlyList<string> Sanitize(object record)
    {
        var invalidValues = new List<string>();
        Sanitize(record, "", invalidValues);
        return invalidValues;
    }

    private static void Sanitize(object record, string path, List<string> invalidValues)
    {
        var defaults = JsonRecord.Create(record.GetType());
        foreach (var field in JsonRecord.FieldsOf(record.GetType()))
        {
            if (field.IsDefined(typeof(SkipValidationAttribute)))
            {
                continue;
            }

            var fieldPath = path + field.Name;
            switch (field.GetValue(record))
            {
                case null:
                    break;
                case IDictionary dictionary:
                    RemoveInvalidEntries(dictionary, fieldPath, invalidValues);
                    break;
                case IList list:
                    SanitizeList(list, fieldPath, invalidValues);
                    break;
                case string text:
                    if (field.IsDefined(typeof(DateTextAttribute)) && !IsEmptyOrDate(text))
                    {
                        invalidValues.Add($"{fieldPath} {text}");
                        field.SetValue(record, field.GetValue(defaults));
                    }

                    break;
                case ValueType value:
                    if (!IsValidNumber(value))
                    {
                        invalidValues.Add($"{fieldPath} {value}");
                        field.SetValue(record, field.GetValue(defaults));
                    }

                    break;
                case var innerRecord:
                    Sanitize(innerRecord, fieldPath + ".", invalidValues);
                    break;
            }
        }
    }

    private static void RemoveInvalidEntries(IDictionary dictionary, string path, List<string> invalidValues)
    {
        foreach (var key in dictionary.Keys.Cast<object>().ToArray())
        {
            if (dictionary[key] is ValueType value && !IsValidNumber(value))
            {
                invalidValues.Add($"{path}.{key} {value}");
                dictionary.Remove(key);
            }
        }
    }

    /// <summary>
    /// Sets invalid numbers to 0 instead of removing them, because the position in a list may have a meaning.
    /// </summary>
    private static void SanitizeList(IList list, string path, List<string> invalidValues)
    {
        for (var i = 0; i < list.Count; i++)
        {
            switch (list[i])
            {
                case null or string:
                    break;
                case ValueType value:
                    if (!IsValidNumber(value))
                    {
                        invalidValues.Add($"{path}[{i}] {value}");
                        list[i] = Convert.ChangeType(0, value.GetType(), CultureInfo.InvariantCulture);
                    }

                    break;
                case var record:
                    Sanitize(record, $"{path}[{i}].", invalidValues);
                    break;
            }
        }
    }

    private static bool IsEmptyOrDate(string text) =>
        text.Length == 0 || (SavedDate.TryRead(text, out var date) && date.Year <= MaxYear);

    /// <summary>
    /// Whether a number is in the valid range. -1 is valid, because it often stands for "none". Other types are always
    /// valid.
    /// </summary>
    private static bool IsValidNumber(ValueType value) =>
        value switch
        {
            int number => number is >= -1 and <= MaxValue,
            long number => number is >= -1 and <= MaxBillionths,
            float number => number is >= -1 and <= MaxValue,
            _ => true,
        };
}
