namespace PlayableLevel.Feature.Cache;

public interface IEvictionPolicy
{
    /// <summary>The levels that must go, so that there is room for some more.</summary>
    IReadOnlyList<CacheEntry> SelectEntriesToEvict(
        IReadOnlyList<CacheEntry> entries,
        IReadOnlySet<string> protectedLevelIds,
        int maxCachedLevels,
        int roomNeeded
    );
}

/// <summary>Those go first that were not used for the longest time.</summary>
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
