namespace EmberwickGames.Ads.Internal;

/// <summary>What the loops of one kind work with.</summary>
/// <param name="LoadEvents">Where they say how their loads end.</param>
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

/// <summary>Whom the loops of one generation tell what happens.</summary>
internal sealed record AdLoopListeners(
    IAdModuleLogger Logger,
    BigAdEventsProvider Events,
    AdRequestAnalytics Requests,
    IAdInfoService Infos,
    BigAdAnalytics Interstitials,
    BigAdAnalytics RewardedAds
);
