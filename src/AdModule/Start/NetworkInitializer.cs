namespace EmberwickGames.Ads.Internal;

/// <summary>Starts the network, the partner with its offers and who watches over the adverts. None of them can keep the module from starting.</summary>
/// <param name="preBids">For banners, interstitials and rewarded adverts.</param>
internal sealed class NetworkInitializer(
    AdModulePlatform platform,
    AmazonAdLoaderProxy[] preBids,
    IAdModuleLogger logger
)
{
    private const double InitializationTimeout = 30;

    /// <param name="adUnitIds">What will be loaded.</param>
    public async Task InitializeAsync(
        AdModuleSettings settings,
        IReadOnlyCollection<string> adUnitIds,
        MaxAdUnitExtraParameters parameters
    )
    {
        var (network, user, debug) = (platform.Network, settings.Backend!.UserId, settings.Debug);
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
        using var over = new CancellationTokenSource();
        var hasCome = await Frame.Within(Frame.Until(condition, over.Token), InitializationTimeout);
        over.Cancel();
        return hasCome;
    }
}
