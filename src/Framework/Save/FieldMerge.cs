using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Reflection;

namespace Lexora.Configs;

/// <summary>
/// The rule by which two copies of saved values meet, field by field: counters take the larger one, flags join, texts
/// and lists come from the other copy. What the other copy doesn't have takes nothing away.
/// </summary>
public static class FieldMerge
{
    /// <summary>Merges the other copy into this one, except the named fields, and hands this one back. So do all records without a rule of their own.</summary>
    public static T Merge<T>(this T mine, T? other, params ReadOnlySpan<string> except)
        where T : class
    {
        Join(mine, other, except);
        return mine;
    }

    /// <summary>Merges the other copy into this one, except the named fields, and tells whether anything changed.</summary>
    public static bool Join<T>(T mine, T? other, params ReadOnlySpan<string> except)
        where T : class => Join(FieldsOf<T>.All, mine, other, except);

    /// <summary>How two copies of a record of this type meet: by its own Merge, else field by field.</summary>
    [UnconditionalSuppressMessage("Trimming", "IL2070", Justification = "All of our own assemblies are kept whole.")]
    public static Action<object, object> GetMerger(Type record)
    {
        if (record.GetMethod("Merge", [record]) is { } own)
        {
            return (mine, other) => own.Invoke(mine, BindingFlags.DoNotWrapExceptions, null, [other], null);
        }

        var fields = JsonRecord.FieldsOf(record).ToArray();
        return (mine, other) => Join(fields, mine, other, []);
    }

    /// <summary>Gives every field but the named ones the value that it has in a new record.</summary>
    public static void Reset<T>(T record, params ReadOnlySpan<string> except)
        where T : new() => Take(record, new T(), except);

    /// <summary>Gives every field but the named ones the other copy's value.</summary>
    public static void Take<T>(T mine, T other, params ReadOnlySpan<string> except)
    {
        foreach (var field in FieldsOf<T>.All)
        {
            if (!except.Contains(field.Name))
            {
                field.SetValue(mine, field.GetValue(other));
            }
        }
    }

    /// <summary>Keeps the later of two saved dates.</summary>
    public static bool MergeLaterDate(ref string mine, string other)
    {
        if (SavedDate.Read(other) <= SavedDate.Read(mine))
        {
            return false;
        }

        mine = other;
        return true;
    }

    /// <summary>Adds what the list lacks.</summary>
    public static bool AddMissing<T>(List<T> mine, List<T> other)
    {
        var missing = other.Except(mine).ToList();
        mine.AddRange(missing);
        return missing.Count > 0;
    }

    private static bool Join(FieldInfo[] fields, object mine, object? other, ReadOnlySpan<string> except)
    {
        if (other == null || ReferenceEquals(mine, other))
        {
            return false;
        }

        var changed = false;
        foreach (var field in fields)
        {
            if (except.Contains(field.Name))
            {
                continue;
            }

            var old = field.GetValue(mine);
            var merged = MergeValues(old, field.GetValue(other));
            if (Equals(old, merged))
            {
                continue;
            }

            field.SetValue(mine, merged);
            changed = true;
        }

        return changed;
    }

    private static object? MergeValues(object? mine, object? other) =>
        (mine, other) switch
        {
            (bool on, bool otherOn) => on || otherOn,
            (string, "") => mine,
            (string, _) => other,
            (IComparable number, _) => number.CompareTo(other) >= 0 ? mine : other,
            (_, IList list) => CopyOf(list),
            _ => mine,
        };

    private static IList CopyOf(IList list)
    {
        var copy = (IList)JsonRecord.Create(list.GetType());
        foreach (var entry in list)
        {
            copy.Add(entry);
        }

        return copy;
    }

    private static class FieldsOf<T>
    {
        public static readonly FieldInfo[] All = [.. JsonRecord.FieldsOf(typeof(T))];
    }
}
