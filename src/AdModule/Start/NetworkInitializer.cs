namespace EmberwickGames.Ads.Internal;

/// <summary>
/// Initializes the ad network, the bidding partner and the ad quality service. None of them can prevent the module from
/// starting.
/// </summary>
/// <param name="preBids">Loaders of partner bids for banners, interstitials and rewarded ads, in this order.</param>
internal sealed class NetworkInitializer(
    AdModulePlatform platform,
    AmazonAdLoaderProxy[] preBids,
    IAdModuleLogger logger
)
{
    private const double InitializationTimeout = 30;

    /// <param name="adUnitIds">Ad units that will be loaded.</param>
    public async Task InitializeAsync(
        AdModuleSettings settings,
        IReadOnlyCollection<string> adUnitIds,
        MaxAdUnitExtraParameters parameters
    )
    {
        var network = platform.Network;
        var user = settings.Backend!.UserId;
        var debug = settings.Debug;
        if (settings.Ids!.IronSourceAdQualityApp is { Length: > 0 } key)
        {
            LogService.Try(() => platform.AdQuality.Initialize(key, user, debug.AdQualityLogLevel));
        }

        network.IsVerboseLoggingEnabled = debug.IsApplovinVerboseLogsEnabled;
        network.IsMuted = true;
        parameters.ApplyB2bAdUnitIds();
        network.UserId = user;
        network.Initialize(adUnitIds);
        network.IsCreativeDebuggerEnabled = debug.IsApplovinCreativeDebuggerEnabled;
        if (!await WaitUntil(() => network.IsInitialized))
        {
            logger.Log("[AppLovin Initialization] Timed out");
        }

        await InitializePreBids(settings.Ids.Amazon!, debug);
    }

    private async Task InitializePreBids(AmazonSdkIds ids, DebugSettings debug)
    {
        foreach (var (loader, slotId) in preBids.Zip([ids.BannerSlotId, ids.InterstitialSlotId, ids.RewardedSlotId]))
        {
            loader.SlotId = slotId!;
        }

        platform.PreBids.Initialize(ids.AppId!);
        platform.PreBids.IsLoggingEnabled = debug.IsAmazonLogsEnabled;
        platform.PreBids.IsTestModeEnabled = debug.IsAmazonTestModeEnabled;
        await WaitUntil(() => platform.PreBids.IsInitialized);
    }

    private static async Task<bool> WaitUntil(Func<bool> condition)
    {
        using var cancellation = new CancellationTokenSource();
        var isInTime = await Frame.Within(Frame.Until(condition, cancellation.Token), InitializationTimeout);
        cancellation.Cancel();
        return isInTime;
    }
}
