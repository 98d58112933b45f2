/*
 * Gives the base class its loops, ready counts and choice of ad from the pools of both full-screen
 * types.
 */
namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>Shows the ads chosen by <see cref="AdToShowSelector"/>.</summary>
internal sealed class PoolingBigAdShower(
    BigAdEventsProvider events,
    IAdModuleLogger logger,
    AdModuleLogWriter log,
    AdPoolsManager pools,
    AdToShowSelector selector
) : BigAdShower<AdLoop>(events, logger, log)
{
    protected override IEnumerable<AdLoop> Loops =>
        [.. pools.GetPool(AdUnitType.Interstitial)?.Loops ?? [], .. pools.GetPool(AdUnitType.Rewarded)?.Loops ?? []];

    protected override int GetReadyCount(AdUnitType type) => pools.GetReadyCount(type);

    /// <summary>
    /// Select also drops the ad from the backend's list and sends a request, so call this only to
    /// show.
    /// </summary>
    protected override AdLoop? Choose(AdUnitType type) => selector.Select(type);
}
