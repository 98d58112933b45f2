using System.Collections.Concurrent;
using System.Reflection;

namespace Lexora.Configs;

/// <summary>A record inside the save records, and what happens to it when two of them meet.</summary>
internal sealed record MergeableRecord(string Name, Action<SharedSaveConfig, SharedSaveConfig> Merge)
{
    private static readonly ConcurrentDictionary<(Type Mine, Type Other), MergeableRecord[]> sharedRecords = [];

    /// <summary>All parts that a record of the one kind takes from one of the other.</summary>
    public static MergeableRecord[] GetShared(SharedSaveConfig mine, SharedSaveConfig other) =>
        sharedRecords.GetOrAdd((mine.GetType(), other.GetType()), static kinds => [.. Find(kinds.Mine, kinds.Other)]);

    private static IEnumerable<MergeableRecord> Find(Type mine, Type other)
    {
        foreach (
            var field in JsonRecord
                .FieldsOf(mine)
                .Where(static field => field.FieldType.IsClass && field.FieldType != typeof(string))
        )
        {
            var meeting = field.GetCustomAttribute<MergeRuleAttribute>() ?? new();
            var isDevices = mine == typeof(LocalSaveConfigs);
            var name = mine == other ? field.Name : meeting.With ?? field.Name;
            if (
                JsonRecord.FieldsOf(other).FirstOrDefault(part => part.Name == name) is not { } counterpart
                || (mine == other && isDevices && meeting.SkipsLocalMerge)
            )
            {
                continue;
            }

            var merge = FieldMerge.GetMerger(field.FieldType);
            yield return new(
                field.Name,
                mine != other && isDevices && !meeting.HasOwnCopy
                    ? (into, from) => field.SetValue(into, counterpart.GetValue(from))
                    : (into, from) => merge(field.GetValue(into)!, counterpart.GetValue(from)!)
            );
        }
    }
}
