/*
 * Compares received loading settings with the stored ones, at two levels: single ad units whose
 * bid floors differ, and whether anything in the loading lists differs. Run both checks before
 * merging, because the merge changes the stored objects in place. The ad unit query is lazy, so
 * its result must also be enumerated before then.
 */
namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Identifies a full-screen ad unit.</summary>
internal sealed record AdUnitKey(AdUnitType Type, string? AdUnitId);

/// <summary>Finds the differences between the current and new loading settings.</summary>
internal sealed class AdPoolSettingsComparer
{
    /// <summary>Returns the ad units that are in both settings but have different bid floors.</summary>
    public IEnumerable<AdUnitKey> GetChangedAdUnits(AdaptiveAdSettings stored, AdaptiveAdSettings incoming) =>
        from type in incoming.Loading
        let known = stored.Loading.Find(other => other.AdType == type.AdType)
        where known != null
        from unit in type.AdUnits
        let previous = known.AdUnits.Find(other => other.AdUnitId == unit.AdUnitId)
        where previous?.AdUnitId != null && !previous.Bidfloor.SequenceEqual(unit.Bidfloor)
        select new AdUnitKey(AdTypeConverter.ToAdUnitType(known.AdType), previous.AdUnitId);

    /// <summary>
    /// Pairs entries by ad type and ignores the showing lists. Two empty lists count as equal.
    /// </summary>
    public bool HasLoadingSettingsChanged(AdaptiveAdSettings stored, AdaptiveAdSettings incoming) =>
        Differ(stored.Loading, incoming.Loading, static (one, other) => one.AdType == other.AdType, Differ);

    /// <summary>
    /// A new setting must be added to both tuples at the same position, or its changes go
    /// unnoticed. Ad units are paired by ID, so reordering them alone is no difference.
    /// </summary>
    private static bool Differ(AdTypeSettings one, AdTypeSettings other) =>
        (
            one.IsFlexible,
            one.MaxConcurrentAdLoadingRequests,
            one.AdRecacheTimeoutInSec,
            one.Me,
            one.RequestTimeBudgetSeconds
        )
            != (
                other.IsFlexible,
                other.MaxConcurrentAdLoadingRequests,
                other.AdRecacheTimeoutInSec,
                other.Me,
                other.RequestTimeBudgetSeconds
            )
        || Differ(one.AdUnits, other.AdUnits, static (one, other) => one.AdUnitId == other.AdUnitId, Differ);

    /// <summary>
    /// Order matters here, as values apply to consecutive attempts: delays 5, 10 and 10, 5 differ.
    /// Bid floors are compared as text, so "1.0" and "1.00" differ too.
    /// </summary>
    private static bool Differ(AdUnitSettings one, AdUnitSettings other) =>
        !one.Bidfloor.SequenceEqual(other.Bidfloor) || !one.RetryDelay.SequenceEqual(other.RetryDelay);

    /// <summary>Returns whether two lists have different entries, regardless of their order.</summary>
    private static bool Differ<T>(
        List<T> stored,
        List<T> incoming,
        Func<T, T, bool> isSameEntry,
        Func<T, T, bool> differ
    )
        where T : class =>
        stored.Count != incoming.Count
        || stored.Exists(own => incoming.Find(other => isSameEntry(own, other)) is not { } next || differ(own, next));
}
