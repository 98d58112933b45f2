namespace EmberwickGames.Ads.Internal;

/// <summary>Services shared by all interstitials, or by all rewarded ads.</summary>
/// <param name="LoadEvents">Raises an event for the result of each attempt to load an ad.</param>
internal sealed record FullscreenTypeServices(
    AdUnitType Type,
    IFullscreenAds Format,
    AmazonAdLoaderProxy PreBids,
    AdLoadEventsProvider LoadEvents
)
{
    public static FullscreenTypeServices Of(AdUnitType type, ServiceContainer services)
    {
        var network = services.Resolve<AdModulePlatform>().Network;
        return type == AdUnitType.Interstitial
            ? new(
                type,
                network.Interstitials,
                services.Resolve<AmazonInterstitialAdLoader>(),
                services.Resolve<InterstitialAdLoadEventsProvider>()
            )
            : new(
                type,
                network.RewardedAds,
                services.Resolve<AmazonVideoAdLoader>(),
                services.Resolve<RewardedAdLoadEventsProvider>()
            );
    }
}

/// <summary>The services that are notified by all full-screen ad units with the same loading strategy.</summary>
internal sealed record AdLoopListeners(
    IAdModuleLogger Logger,
    BigAdEventsProvider Events,
    AdRequestAnalytics Requests,
    IAdInfoService Infos,
    BigAdAnalytics Interstitials,
    BigAdAnalytics RewardedAds
);
