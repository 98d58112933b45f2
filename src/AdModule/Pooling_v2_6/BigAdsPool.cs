namespace EmberwickGames.Ads.Internal.Pooling_v2_6;

/// <summary>The ad units that the game's settings list for one type.</summary>
internal sealed class BigAdsPool(AdFormatLoadingConfig config) : FullscreenAdPool<AdLoop_v2_6>(config.Concurrency)
{
    /// <summary>Starts loading after the initial delay from the settings.</summary>
    public async Task StartAsync(Func<string, SemaphoreSlim, AdLoop_v2_6> create)
    {
        await Frame.Delay(config.InitialDelay, Time.Unscaled, StoppingToken);
        SetLoops(config.AdUnitIds.Select(adUnitId => create(adUnitId, LoadSlots)));
        foreach (var loop in Loops)
        {
            loop.Start(StoppingToken);
        }
    }
}
