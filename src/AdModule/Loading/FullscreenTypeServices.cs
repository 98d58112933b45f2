namespace EmberwickGames.Ads.Internal;

/// <summary>Services for the ad units of one full-screen type.</summary>
/// <param name="LoadEvents">Reports whether the ad units have loaded an ad.</param>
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

/// <summary>The services to which the ad units of one loading strategy report.</summary>
internal sealed record AdLoopListeners(
    IAdModuleLogger Logger,
    BigAdEventsProvider Events,
    AdRequestAnalytics Requests,
    IAdInfoService Infos,
    BigAdAnalytics Interstitials,
    BigAdAnalytics RewardedAds
);
