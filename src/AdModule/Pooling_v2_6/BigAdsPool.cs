namespace EmberwickGames.Ads.Internal.Pooling_v2_6;

/// <summary>The ad units that the settings name for one kind.</summary>
internal sealed class BigAdsPool(AdFormatLoadingConfig config) : FullscreenAdPool<AdLoop_v2_6>(config.Concurrency)
{
    /// <summary>Begins to load when the settings' first delay is over.</summary>
    public async Task StartAsync(Func<string, SemaphoreSlim, AdLoop_v2_6> create)
    {
        await Frame.Delay(config.InitialDelay, Time.Unscaled, StoppingToken);
        Take(config.AdUnitIds.Select(adUnitId => create(adUnitId, LoadSlots)));
        foreach (var loop in Loops)
        {
            loop.Start(StoppingToken);
        }
    }
}
