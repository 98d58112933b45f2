using System.Collections.Concurrent;
using System.Reflection;

namespace Lexora.Configs;

/// <summary>Merges one nested record, such as the player's inventory, between two save records.</summary>
/// <param name="Merge">
/// Merges the nested record of the second save record into that of the first, or shares it (see
/// <see cref="MergeRuleAttribute"/>).
/// </param>
/// <param name="Share">Makes the first save record refer to the nested record of the second one.</param>
internal sealed record MergeableRecord(
    Action<SharedSaveConfig, SharedSaveConfig> Merge,
    Action<SharedSaveConfig, SharedSaveConfig> Share
)
{
    private static readonly ConcurrentDictionary<(Type Mine, Type Other), MergeableRecord[]> sharedRecords = [];

    /// <summary>
    /// Returns all nested records that <paramref name="mine"/> takes from <paramref name="other"/> in a merge.
    /// </summary>
    public static MergeableRecord[] GetShared(SharedSaveConfig mine, SharedSaveConfig other) =>
        sharedRecords.GetOrAdd((mine.GetType(), other.GetType()), static types => [.. Find(types.Mine, types.Other)]);

    private static IEnumerable<MergeableRecord> Find(Type mine, Type other)
    {
        var isLocal = mine == typeof(LocalSaveConfigs);
        var isSameType = mine == other;
        foreach (var field in JsonRecord.FieldsOf(mine))
        {
            if (!field.FieldType.IsClass || field.FieldType == typeof(string))
            {
                continue;
            }

            var rule = field.GetCustomAttribute<MergeRuleAttribute>() ?? new();
            var otherName = isSameType ? field.Name : rule.With ?? field.Name;
            var otherField = JsonRecord.FieldsOf(other).FirstOrDefault(part => part.Name == otherName);
            if (otherField == null || (isSameType && isLocal && rule.SkipsLocalMerge))
            {
                continue;
            }

            void Share(SharedSaveConfig into, SharedSaveConfig from) => field.SetValue(into, otherField.GetValue(from));
            var merge = FieldMerge.GetMerger(field.FieldType);
            yield return new(
                isLocal && !isSameType && !rule.HasOwnCopy
                    ? Share
                    : (into, from) => merge(field.GetValue(into)!, otherField.GetValue(from)!),
                Share
            );
        }
    }
}
