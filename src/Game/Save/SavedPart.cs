/*
 * Finds by reflection the class-typed fields that two save records have in common, and pairs each
 * with an action that shares or merges it. Between caches the result per pair of types, and Find
 * runs on a miss.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Lexora.Configs;

/// <summary>A record inside the save records, and what happens to it when two of them meet.</summary>
internal sealed record SavedPart(string Name, Action<SharedSaveConfig, SharedSaveConfig> Meet)
{
    /// <summary>
    /// The key is ordered, because the receiving type decides between sharing and merging.
    /// </summary>
    private static readonly ConcurrentDictionary<(Type Mine, Type Other), SavedPart[]> meetings = [];

    /// <summary>All parts that a record of the one kind takes from one of the other.</summary>
    public static SavedPart[] Between(SharedSaveConfig mine, SharedSaveConfig other) =>
        meetings.GetOrAdd((mine.GetType(), other.GetType()), static kinds => [.. Find(kinds.Mine, kinds.Other)]);

    private static IEnumerable<SavedPart> Find(Type mine, Type other)
    {
        foreach (
            var field in JsonRecord
                .FieldsOf(mine)
                .Where(static field => field.FieldType.IsClass && field.FieldType != typeof(string))
        )
        {
            var meeting = field.GetCustomAttribute<MeetingAttribute>() ?? new();
            var isDevices = mine == typeof(LocalSaveConfigs);
            var name = mine == other ? field.Name : meeting.With ?? field.Name;
            // Between two device records, a part marked IsKept is skipped, so the receiver keeps
            // its own.
            if (
                JsonRecord.FieldsOf(other).FirstOrDefault(part => part.Name == name) is not { } counterpart
                || (mine == other && isDevices && meeting.IsKept)
            )
            {
                continue;
            }

            var merge = FieldMerge.WayOf(field.FieldType);
            // A device record takes the other kind's object itself, so both then hold one
            // instance, unless IsApart is set. Otherwise the contents are merged.
            yield return new(
                field.Name,
                mine != other && isDevices && !meeting.IsApart
                    ? (into, from) => field.SetValue(into, counterpart.GetValue(from))
                    : (into, from) => merge(field.GetValue(into)!, counterpart.GetValue(from)!)
            );
        }
    }
}
