/*
 * Builds the object graph of this loading strategy by registering a factory for each service:
 * analytics, pools, banner loader, ad units and finally the entry point. The factories look up
 * their dependencies by concrete type in the container they are given, so the strategy's own types
 * tie the graph together. Resolving the entry point pulls in the rest, because its factory asks
 * for the ad units and the pool provider, which in turn ask for analytics and settings. Shared
 * services such as AnalyticsSenders or AdSettingsHolder aren't registered here and must come from
 * elsewhere in the container.
 */
namespace EmberwickGames.Ads.Internal.Pooling_v2_6;

/// <summary>Registers the services of loading strategy v2.6.</summary>
internal sealed class AdPoolingInstaller_v2_6(ServiceContainer container)
{
    /// <summary>
    /// Must run before the entry point is resolved.
    /// </summary>
    public void Install()
    {
        // Resolved immediately, so AdModulePlatform must already be available when Install is
        // called. The factories that use this local share one network object, whereas
        // CreateUnitServices looks the platform up again.
        var network = container.Resolve<AdModulePlatform>().Network;
        // Two argument lists below aren't fully checked by the type system. The last two listeners
        // are both declared as BigAdAnalytics, so swapping interstitial and rewarded would still
        // compile. The entry point takes its services as a params array, so one that is left out
        // causes no error but isn't handed to the base class.
        container
            .RegisterDefault<AdInfoService_v2_6>()
            .Register(c => new MaxAdUnitExtraParameters(network, c.Resolve<AdSettingsHolder>()))
            .Register(static c => new BannerAdAnalytics_v2_6(
                c.Resolve<AnalyticsSenders>(),
                c.Resolve<IAdModuleLogger>()
            ))
            .Register(static c => new InterstitialAdAnalytics(
                c.Resolve<AnalyticsSenders>(),
                c.Resolve<AdInfoService_v2_6>(),
                c.Resolve<AdViewCounters>(),
                c.Resolve<AdAnalyticsSettings>(),
                c.Resolve<BigAdEventsProvider>()
            ))
            .Register(static c => new RewardedAdAnalytics(
                c.Resolve<AnalyticsSenders>(),
                c.Resolve<AdInfoService_v2_6>(),
                c.Resolve<AdViewCounters>(),
                c.Resolve<AdAnalyticsSettings>(),
                c.Resolve<BigAdEventsProvider>()
            ))
            .Register(c => new BigAdsPoolProvider(
                network,
                c.Resolve<AdSettingsHolder>(),
                c.Resolve<BigAdEventsProvider>(),
                c.Resolve<IAdModuleLogger>(),
                c.Resolve<AdModuleLogWriter>(),
                type => FullscreenTypeServices.Of(type, c),
                new(
                    c.Resolve<IAdModuleLogger>(),
                    c.Resolve<BigAdEventsProvider>(),
                    c.Resolve<AdRequestAnalytics>(),
                    c.Resolve<AdInfoService_v2_6>(),
                    c.Resolve<InterstitialAdAnalytics>(),
                    c.Resolve<RewardedAdAnalytics>()
                )
            ))
            .Register(c => new MaxBannerLoader_v2_6(
                network,
                c.Resolve<AmazonBannerAdLoader>(),
                c.Resolve<AdSettingsHolder>(),
                c.Resolve<BannerAdAnalytics_v2_6>(),
                c.Resolve<AdInfoService_v2_6>(),
                c.Resolve<BannerAdLoadEventsProvider>()
            ))
            .Register(c => new BannerAdUnit_v2_6(
                network,
                c.Resolve<BannerAdAnalytics_v2_6>(),
                c.Resolve<MaxBannerLoader_v2_6>(),
                c.Resolve<BannerVisibilityCoordinator>(),
                c.Resolve<IAdModuleLogger>()
            ))
            .Register(c => new InterstitialAdUnit_v2_6(CreateUnitServices(c), c.Resolve<InterstitialAdAnalytics>()))
            .Register(c => new RewardedAdUnit_v2_6(CreateUnitServices(c), c.Resolve<RewardedAdAnalytics>()))
            .Register(static c => new AdvertisementModuleEntryPoint_v2_6(
                c.Resolve<EntryPointServices>(),
                c.Resolve<AdSettingsHolder>(),
                c.Resolve<MaxAdUnitExtraParameters>(),
                c.Resolve<ConsentForwarder>(),
                c.Resolve<AdPlaytimeTracker>(),
                c.Resolve<AdRevenueTracker>(),
                new InterstitialAdNotStartedAnalytics_v2_6(
                    c.Resolve<AnalyticsSenders>(),
                    c.Resolve<BigAdEventsProvider>(),
                    c.Resolve<InterstitialAdUnit_v2_6>()
                ),
                new RewardedAdNotStartedAnalytics_v2_6(
                    c.Resolve<AnalyticsSenders>(),
                    c.Resolve<BigAdEventsProvider>(),
                    c.Resolve<RewardedAdUnit_v2_6>()
                ),
                c.Resolve<BannerAdUnit_v2_6>(),
                c.Resolve<InterstitialAdUnit_v2_6>(),
                c.Resolve<RewardedAdUnit_v2_6>(),
                c.Resolve<BigAdsPoolProvider>()
            ));
    }

    /// <summary>
    /// Creates a separate bundle for each of the two full-screen units. Both must receive the same
    /// pool provider that the entry point gets, since its pools exist only after Start was called
    /// on that instance.
    /// </summary>
    private static BigAdUnitServices CreateUnitServices(ServiceContainer c) =>
        new(
            c.Resolve<AdModulePlatform>().Network,
            c.Resolve<BigAdsPoolProvider>(),
            c.Resolve<BigAdEventsProvider>(),
            c.Resolve<AdViewCounters>(),
            c.Resolve<MaxAdUnitExtraParameters>(),
            c.Resolve<IAdModuleLogger>(),
            AdUnitLoadStrategy.Pooling_v2_6
        );
}
