namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>One ad unit of a full-screen kind.</summary>
internal sealed record AdUnitKey(AdUnitType Type, string? AdUnitId);

/// <summary>Tells what new loading settings change.</summary>
internal sealed class AdPoolSettingsComparer
{
    /// <summary>The known ad units whose bid floors change.</summary>
    public IEnumerable<AdUnitKey> GetChangedAdUnits(AdaptiveAdSettings stored, AdaptiveAdSettings incoming) =>
        from type in incoming.Loading
        let known = stored.Loading.Find(other => other.AdType == type.AdType)
        where known != null
        from unit in type.AdUnits
        let previous = known.AdUnits.Find(other => other.AdUnitId == unit.AdUnitId)
        where previous?.AdUnitId != null && !previous.Bidfloor.SequenceEqual(unit.Bidfloor)
        select new AdUnitKey(AdTypeConverter.ToAdUnitType(known.AdType), previous.AdUnitId);

    public bool HasLoadingSettingsChanged(AdaptiveAdSettings stored, AdaptiveAdSettings incoming) =>
        Differ(stored.Loading, incoming.Loading, static (one, other) => one.AdType == other.AdType, Differ);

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

    private static bool Differ(AdUnitSettings one, AdUnitSettings other) =>
        !one.Bidfloor.SequenceEqual(other.Bidfloor) || !one.RetryDelay.SequenceEqual(other.RetryDelay);

    /// <summary>Lists of the same entries are the same in any order.</summary>
    private static bool Differ<T>(List<T> stored, List<T> incoming, Func<T, T, bool> areOne, Func<T, T, bool> differ)
        where T : class =>
        stored.Count != incoming.Count
        || stored.Exists(own => incoming.Find(other => areOne(own, other)) is not { } next || differ(own, next));
}
