using EmberwickGames.Ads.Internal.Pooling_v3_0;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Collects the data that is reported to the ad backend.</summary>
internal sealed class AdPoolPayloadBuilder(
    AdPoolSessionProvider session,
    AdPoolsManager pools,
    AdPoolRequestContext context
)
{
    /// <summary>Identifies the current run of the module.</summary>
    public string ModuleRunId { get; } = $"{Guid.NewGuid()}";

    /// <summary>
    /// Creates the payload with copies of all lists, because it is serialized on another thread while the game
    /// continues.
    /// </summary>
    public AdPoolRequestPayload Build() =>
        new()
        {
            ModuleRunId = ModuleRunId,
            UserContext = UserContextMap.FromDictionary(session.UserContext),
            AdTypeCaches = [Report(AdUnitType.Interstitial), Report(AdUnitType.Rewarded)],
            Purchases = [.. context.Purchases],
        };

    private AdTypeCacheReport Report(AdUnitType type) =>
        new()
        {
            AdType = AdTypeConverter.ToAdType(type),
            CachedAds =
            [
                .. (pools.GetPool(type)?.Loops ?? [])
                    .Where(loop =>
                        loop.IsReadyToShow
                        && !context.ShownAds[loop.AdUnitType].Exists(shown => shown.FillId == $"{loop.LoadId}")
                    )
                    .Select(AdCacheEntry.FromAdLoop),
            ],
            ShownAds = [.. context.ShownAds[type]],
        };
}
