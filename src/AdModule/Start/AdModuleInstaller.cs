/*
 * Fills the container with factories that build the module's object graph from the game's
 * AdModulePlatform. Install runs one method per area and then the installers of both loading
 * strategies, so either strategy can be selected through AdUnitLoadStrategyProvider. Factories
 * resolve their dependencies by type, also across areas: AdvertisementModule, for example, needs
 * the log formatter from InstallReporting. Game services such as the ad network and the analytics
 * clients come from the platform object given to the constructor.
 */
using EmberwickGames.Ads.Internal.Pooling_v2_6;
using EmberwickGames.Ads.Internal.Pooling_v3_0;

namespace EmberwickGames.Ads.Internal;

/// <summary>
/// Registers the services of the ad module, including those of its two ad loading strategies (v2.6 and v3.0).
/// </summary>
internal sealed class AdModuleInstaller(ServiceContainer container, AdModulePlatform platform)
{
    /// <summary>
    /// Call this before resolving anything from the container. The factories refer to types that
    /// are registered further down or by the strategy installers, so the graph is complete only
    /// when this method has returned.
    /// </summary>
    public void Install()
    {
        InstallModule();
        InstallFacades();
        InstallReporting();
        InstallLoading();
        // The strategy installers get only the container, so whatever they share with the rest of
        // the module has to be registered there, including the platform.
        new AdPoolingInstaller_v2_6(container).Install();
        new AdPoolingInstaller_v3_0(container).Install();
    }

    /// <summary>
    /// Lambdas that read the platform can't be static, because they capture this installer; the
    /// others take everything from the container. AdvertisementModule and AdModuleLogWriter must
    /// share one ScrambledLogFormatter, since a developer's key set on it is kept in that object.
    /// The setup settings come from a static property that reads their file once, so a new
    /// container gets the same object again. NetworkInitializer receives all three Amazon loaders;
    /// a loader for another format would have to be added to its list too.
    /// </summary>
    private void InstallModule() =>
        container
            .RegisterInstance(platform)
            .Register(static _ => AdModuleSetupSettings.Instance)
            .RegisterDefault<ModuleInitializationSignal>()
            .RegisterDefault<AdUnitLoadStrategyProvider>()
            .RegisterForContracts(
                static c => new AdvertisementModule(
                    c.Resolve<AdUnitLoadStrategyProvider>(),
                    c.Resolve<AdvertisementModuleEntryPoint_v2_6>(),
                    c.Resolve<AdvertisementModuleEntryPoint>(),
                    c.Resolve<ModuleInitializationSignal>(),
                    c.Resolve<BannerVisibilityCoordinator>(),
                    c.Resolve<ScrambledLogFormatter>(),
                    c.Resolve<AmplitudeEventSender>()
                ),
                typeof(IAdvertisementModule)
            )
            .RegisterForContracts(
                static c => new AdvertisementModuleServicesProvider(c),
                typeof(IAdvertisementModuleServicesProvider)
            )
            .Register(static c => new EntryPointServices(
                new(),
                c.Resolve<AdSettingsHolder>(),
                c.Resolve<AdAnalyticsSettings>(),
                c.Resolve<AdSessionAnalyticsCounters>(),
                c.Resolve<AdEventsCaptureSender>(),
                c.Resolve<TelemetryInitializer>(),
                c.Resolve<AdModuleDataService>(),
                c.Resolve<NetworkInitializer>()
            ))
            .Register(c => new NetworkInitializer(
                platform,
                [
                    c.Resolve<AmazonBannerAdLoader>(),
                    c.Resolve<AmazonInterstitialAdLoader>(),
                    c.Resolve<AmazonVideoAdLoader>(),
                ],
                c.Resolve<IAdModuleLogger>()
            ))
            .Register(_ => new ConsentForwarder(platform.Network));

    /// <summary>
    /// Publishes the ads under interfaces that don't depend on the loading strategy. Each proxy
    /// gets the strategy provider and the implementations of both versions, so both are resolved
    /// whichever strategy is selected, and the dependencies of both must be registered. A new ad
    /// type needs the same three parts: an implementation per version, and a proxy registered for
    /// its interface.
    /// </summary>
    private void InstallFacades() =>
        container
            .RegisterForContracts(
                static c => new BannerAdUnitFacadeVersionsProxy(
                    c.Resolve<AdUnitLoadStrategyProvider>(),
                    c.Resolve<BannerAdUnit_v2_6>(),
                    c.Resolve<BannerAdUnit_v3_0>()
                ),
                typeof(IBannerAd)
            )
            .RegisterForContracts(
                static c => new InterstitialAdUnitFacadeVersionsProxy(
                    c.Resolve<AdUnitLoadStrategyProvider>(),
                    c.Resolve<InterstitialAdUnit_v2_6>(),
                    c.Resolve<InterstitialAdUnit_v3_0>(),
                    c.Resolve<ModuleInitializationSignal>(),
                    c.Resolve<IAdModuleLogger>()
                ),
                typeof(IInterstitialAd)
            )
            .RegisterForContracts(
                static c => new RewardedAdUnitFacadeVersionsProxy(
                    c.Resolve<AdUnitLoadStrategyProvider>(),
                    c.Resolve<RewardedAdUnit_v2_6>(),
                    c.Resolve<RewardedAdUnit_v3_0>(),
                    c.Resolve<ModuleInitializationSignal>(),
                    c.Resolve<IAdModuleLogger>()
                ),
                typeof(IRewardedAd)
            )
            .RegisterForContracts(
                static c => new BigAdProviderVersionsProxy(
                    c.Resolve<AdUnitLoadStrategyProvider>(),
                    c.Resolve<BigAdsPoolProvider>(),
                    c.Resolve<PoolingBigAdShower>(),
                    c.Resolve<ModuleInitializationSignal>()
                ),
                typeof(IBigAdProvider)
            )
            .RegisterForContracts(
                static c => new AdInfoServiceVersionsProxy(
                    c.Resolve<AdUnitLoadStrategyProvider>(),
                    c.Resolve<AdInfoService_v2_6>(),
                    c.Resolve<AdInfoService_v3_0>()
                ),
                typeof(IAdInfoService)
            )
            .Register(static c => new BannerVisibilityCoordinator(c.Resolve<ModuleInitializationSignal>()));

    /// <summary>
    /// Loggers are nested: AdModuleLogger adds the tag and passes the message on to the crash
    /// reporter, and without a crash reporter the message is dropped. The version tag is added
    /// inside ScrambledLogFormatter, so it is encoded together with the line. Telemetry relies on
    /// shared objects: TelemetryEventFactory queues events in the same TelemetryService that
    /// TelemetryInitializer starts. Classes that are resolved both by class and by interface, such
    /// as AdSessionAnalyticsCounters, list both contracts. The revenue and playtime trackers take
    /// the ad interfaces, so they work with the proxies and not with one version's ad units.
    /// </summary>
    private void InstallReporting() =>
        container
            .RegisterForContracts(
                _ => new AdModuleLogger(new CrashReporterAdModuleLogger(platform.CrashReporter)),
                typeof(IAdModuleLogger)
            )
            .Register(c => new ScrambledLogFormatter(
                new(c.Resolve<AdUnitLoadStrategyProvider>()),
                platform.LogScramblingKey
            ))
            .Register(static c => new AdModuleLogWriter(c.Resolve<ScrambledLogFormatter>()))
            .RegisterForContracts(
                static _ => new BigAdEventsProvider(),
                typeof(BigAdEventsProvider),
                typeof(IBigAdEventsProvider)
            )
            .RegisterForContracts(
                static _ => new AdSessionAnalyticsCounters(),
                typeof(AdSessionAnalyticsCounters),
                typeof(IAdSessionAnalyticsCounters)
            )
            .RegisterDefault<BannerAdLoadEventsProvider>()
            .RegisterDefault<InterstitialAdLoadEventsProvider>()
            .RegisterDefault<RewardedAdLoadEventsProvider>()
            .RegisterForContracts(
                _ => new MaxSdkInGameEventsTracker(platform.Network),
                typeof(IAdSdkInGameEventsTracker)
            )
            .RegisterDefault<AdAnalyticsSettings>()
            .Register(_ => new FirebaseAnalyticsSender(platform.Analytics.Firebase, new()))
            .Register(c => new AmplitudeEventSender(platform.Analytics.Amplitude, c.Resolve<AdModuleLogWriter>()))
            .Register(_ => new AppsFlyerAdRevenueSender(platform.Analytics.AppsFlyer))
            .Register(_ => new AdEventsCaptureSender(platform.IsCaptureAllowed))
            .Register(static c => new AdModuleErrorReporter(c.Resolve<AdEventsCaptureSender>()))
            .RegisterDefault<TelemetryService>()
            .Register(static c => new TelemetryEventFactory(c.Resolve<TelemetryService>()))
            .Register(static c => new TelemetryInitializer(
                c.Resolve<TelemetryService>(),
                c.Resolve<TelemetryEventFactory>()
            ))
            .Register(static c => new CumulativeRevenueReporter(
                c.Resolve<FirebaseAnalyticsSender>(),
                c.Resolve<AdAnalyticsSettings>()
            ))
            .Register(static c => new AnalyticsSenders(
                c.Resolve<FirebaseAnalyticsSender>(),
                c.Resolve<AmplitudeEventSender>(),
                c.Resolve<AppsFlyerAdRevenueSender>(),
                c.Resolve<AdEventsCaptureSender>(),
                c.Resolve<TelemetryEventFactory>(),
                c.Resolve<AdSessionAnalyticsCounters>(),
                c.Resolve<CumulativeRevenueReporter>()
            ))
            .Register(static c => new AdRevenueTracker(
                c.Resolve<IInterstitialAd>(),
                c.Resolve<IRewardedAd>(),
                c.Resolve<IBannerAd>(),
                c.Resolve<AppsFlyerAdRevenueSender>()
            ))
            .Register(static c => new AdPlaytimeTracker(
                c.Resolve<IInterstitialAd>(),
                c.Resolve<IRewardedAd>(),
                c.Resolve<AmplitudeEventSender>()
            ))
            .RegisterDefault<AdModuleDataService>()
            .Register(static c => new AdViewCounters(c.Resolve<AdModuleDataService>()))
            .RegisterDefault<AdUnitRequestCounters>()
            .Register(static c => new AdRequestAnalytics(
                c.Resolve<AdEventsCaptureSender>(),
                c.Resolve<AdUnitRequestCounters>()
            ));

    /// <summary>
    /// The three Amazon loaders take the same dependencies and differ only in the ad format. They
    /// are registered by class, because NetworkInitializer resolves each of them by its own type.
    /// AdSettingsHolder is also handed to the entry points through EntryPointServices, so both
    /// sides have to see the same instance for settings stored there to reach the loading code.
    /// </summary>
    private void InstallLoading() =>
        container
            .RegisterDefault<AdSettingsHolder>()
            .Register(c => new AmazonBannerAdLoader(
                platform.PreBids,
                platform.Network,
                c.Resolve<IAdModuleLogger>(),
                c.Resolve<AdUnitLoadStrategyProvider>()
            ))
            .Register(c => new AmazonInterstitialAdLoader(
                platform.PreBids,
                platform.Network,
                c.Resolve<IAdModuleLogger>(),
                c.Resolve<AdUnitLoadStrategyProvider>()
            ))
            .Register(c => new AmazonVideoAdLoader(
                platform.PreBids,
                platform.Network,
                c.Resolve<IAdModuleLogger>(),
                c.Resolve<AdUnitLoadStrategyProvider>()
            ));
}
