using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Reflection;

namespace Lexora.Configs;

/// <summary>
/// Merges a second copy of a saved record into the first one, field by field: the larger number wins, a flag is set if
/// either copy has it, and texts and lists are taken from the second copy. Empty texts in the second copy are ignored.
/// </summary>
public static class FieldMerge
{
    /// <summary>
    /// Merges <paramref name="other"/> into <paramref name="mine"/>, except for the named fields, and returns the
    /// result.
    /// </summary>
    public static T Merge<T>(this T mine, T? other, params ReadOnlySpan<string> except)
        where T : class
    {
        Join(mine, other, except);
        return mine;
    }

    /// <summary>
    /// Merges <paramref name="other"/> into <paramref name="mine"/>, except for the named fields. Returns whether
    /// anything has changed.
    /// </summary>
    public static bool Join<T>(T mine, T? other, params ReadOnlySpan<string> except)
        where T : class => Join(FieldsOf<T>.All, mine, other, except);

    /// <summary>
    /// Returns the type's own Merge method or, if it has none, a function that merges field by field.
    /// </summary>
    [UnconditionalSuppressMessage("Trimming", "IL2070", Justification = "All of our own assemblies are kept whole.")]
    public static Action<object, object> GetMerger(Type type)
    {
        if (type.GetMethod("Merge", [type]) is { } method)
        {
            return (mine, other) => method.Invoke(mine, BindingFlags.DoNotWrapExceptions, null, [other], null);
        }

        var fields = JsonRecord.FieldsOf(type).ToArray();
        return (mine, other) => Join(fields, mine, other, []);
    }

    /// <summary>Resets all fields to their defaults, except for the named ones.</summary>
    public static void Reset<T>(T record, params ReadOnlySpan<string> except)
        where T : new() => Take(record, new T(), except);

    /// <summary>Copies all fields from the other record, except for the named ones.</summary>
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

    /// <summary>
    /// Replaces the saved date <paramref name="mine"/> if the other one is later. Returns whether it was replaced.
    /// </summary>
    public static bool MergeLaterDate(ref string mine, string other)
    {
        if (SavedDate.Read(other) <= SavedDate.Read(mine))
        {
            return false;
        }

        mine = other;
        return true;
    }

    /// <summary>Adds the entries that only the other list has. Returns whether there were any.</summary>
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
            (bool flag, bool otherFlag) => flag || otherFlag,
            (string, "") => mine,
            (string, _) => other,
            (IComparable number, _) => number.CompareTo(other) >= 0 ? mine : other,
            (_, IList list) => CopyList(list),
            _ => mine,
        };

    private static IList CopyList(IList list)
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
