namespace PlayableLevel.Feature.Cache;

public interface IEvictionPolicy
{
    /// <summary>Selects the levels to delete.</summary>
    /// <param name="roomNeeded">Number of levels that will be added.</param>
    IReadOnlyList<CacheEntry> SelectEntriesToEvict(
        IReadOnlyList<CacheEntry> entries,
        IReadOnlySet<string> protectedLevelIds,
        int maxCachedLevels,
        int roomNeeded
    );
}

/// <summary>Deletes the least recently used levels first.</summary>
public sealed class LruEvictionPolicy : IEvictionPolicy
{
    public IReadOnlyList<CacheEntry> SelectEntriesToEvict(
        IReadOnlyList<CacheEntry> entries,
        IReadOnlySet<string> protectedLevelIds,
        int maxCachedLevels,
        int roomNeeded
    ) =>
        [
            .. entries
                .Where(entry => !protectedLevelIds.Contains(entry.LevelId!))
                .OrderBy(static entry => entry.LastUsedAtUtcTicks)
                .Take(Math.Max(0, entries.Count - maxCachedLevels + roomNeeded)),
        ];
}
