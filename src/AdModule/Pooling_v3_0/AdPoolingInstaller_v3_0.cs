/*
 * Wires up the services of this loading strategy: each factory takes what its service needs from
 * the container, from the backend client through the pools to the ad units and the entry point
 * that drives them. At run time, AdPoolsManager builds its pools from CooldownSettingsProvider
 * after the first response to AdPoolClient, AdToShowSelector picks an ad from them for
 * PoolingBigAdShower, and the selection is reported back through the client. These services
 * communicate through shared objects such as the settings provider and AdPoolRequestContext, so
 * their consumers must receive the same instances. The manager and its ad loops need each other,
 * and a deferred factory breaks that cycle.
 */
namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>Registers the services of loading strategy v3.0, including its backend client.</summary>
internal sealed class AdPoolingInstaller_v3_0(ServiceContainer container)
{
    /// <summary>
    /// Resolved while the installer is constructed, so AdModulePlatform must be registered before
    /// that. The factories that are not static use this field; the static ones get everything from
    /// the container.
    /// </summary>
    private readonly AdModulePlatform platform = container.Resolve<AdModulePlatform>();

    /// <summary>
    /// The three groups refer to each other in both directions: the request factory of the backend
    /// group needs AdPoolsManager from the pools group, whose factory needs the analytics from the
    /// units group. None of these services may therefore be resolved until all three calls have
    /// finished.
    /// </summary>
    public void Install()
    {
        InstallBackend();
        InstallPools();
        InstallUnits();
    }

    /// <summary>
    /// CooldownSettingsProvider is registered under its class and its interface because consumers
    /// ask for both: the pools resolve the class, while InterstitialAdAnalytics resolves the
    /// interface. InAppPurchaseNotifier is registered only under its interface and has to be
    /// resolved that way. The request factory and the client both take AdPoolRequestContext, which
    /// is how data collected elsewhere, such as the list of shown ads, gets to the code that builds
    /// requests.
    /// </summary>
    private void InstallBackend() =>
        container
            .Register(static c => new PackageVersionProvider(c.Resolve<AdModuleErrorReporter>()))
            .RegisterForContracts(
                static c => new CooldownSettingsProvider(c.Resolve<AdUnitLoadStrategyProvider>()),
                typeof(CooldownSettingsProvider),
                typeof(ICooldownSettingsProvider)
            )
            .Register(static c => new AdPoolSettingsUpdater(
                new(),
                c.Resolve<CooldownSettingsProvider>(),
                c.Resolve<AdModuleErrorReporter>()
            ))
            .RegisterDefault<AdPoolSessionProvider>()
            .RegisterDefault<AdPoolRequestContext>()
            .Register(c => new AdPoolPayloadEncryptor(
                c.Resolve<AdPoolSessionProvider>(),
                c.Resolve<AdModuleErrorReporter>(),
                platform.PayloadKeySalt
            ))
            .Register(static c => new AdPoolRequestSerializer(c.Resolve<AdModuleErrorReporter>()))
            .Register(static c => new AdPoolRequestFactory(
                new(c.Resolve<PackageVersionProvider>()),
                new(c.Resolve<AdPoolSessionProvider>(), c.Resolve<AdPoolsManager>(), c.Resolve<AdPoolRequestContext>()),
                c.Resolve<AdPoolRequestContext>(),
                c.Resolve<AdPoolRequestSerializer>(),
                c.Resolve<AdPoolPayloadEncryptor>()
            ))
            .Register(c => new AdPoolRequest(
                new(c.Resolve<AdPoolSessionProvider>(), platform),
                new(),
                c.Resolve<AdModuleErrorReporter>()
            ))
            .RegisterDefault<ExponentialBackoff>()
            .Register(static c => new AdPoolRequestRetrier(
                c.Resolve<AdPoolRequest>(),
                c.Resolve<ExponentialBackoff>(),
                new(c.Resolve<ExponentialBackoff>()),
                c.Resolve<AdModuleErrorReporter>()
            ))
            .Register(static c => new AdPoolClient(
                c.Resolve<AdPoolRequestFactory>(),
                c.Resolve<AdPoolRequestContext>(),
                c.Resolve<AdPoolRequestSerializer>(),
                c.Resolve<AdPoolRequestRetrier>(),
                c.Resolve<AdPoolPayloadEncryptor>(),
                c.Resolve<AdPoolSettingsUpdater>(),
                c.Resolve<CooldownSettingsProvider>()
            ))
            .RegisterForContracts(
                static c => new InAppPurchaseNotifier(
                    c.Resolve<AdPoolRequestContext>(),
                    c.Resolve<AdPoolClient>(),
                    c.Resolve<AdUnitLoadStrategyProvider>()
                ),
                typeof(IInAppPurchaseNotifier)
            );

    /// <summary>
    /// AdToShowSelector must share its AdPoolRequestContext with the client: Select adds the shown
    /// ad to the context and then starts a request, so with a separate context that request would
    /// miss the ad. The selector itself is shared too, because the analytics for ads that did not
    /// start read its LastSelected after PoolingBigAdShower has made it choose.
    /// </summary>
    private void InstallPools() =>
        container
            .Register(CreatePoolsManager)
            .Register(static c => new AdToShowSelector(
                c.Resolve<CooldownSettingsProvider>(),
                c.Resolve<AdPoolClient>(),
                c.Resolve<AdPoolRequestContext>(),
                c.Resolve<AdPoolsManager>(),
                c.Resolve<AdModuleErrorReporter>()
            ))
            .Register(static c => new AdLoopServices(
                c.Resolve<AdUnitRequestCounters>(),
                c.Resolve<AdPoolClient>(),
                c.Resolve<AdPoolSettingsUpdater>(),
                c.Resolve<AdToShowSelector>(),
                c.Resolve<AdModuleErrorReporter>()
            ))
            .Register(static c => new PoolingBigAdShower(
                c.Resolve<BigAdEventsProvider>(),
                c.Resolve<IAdModuleLogger>(),
                c.Resolve<AdModuleLogWriter>(),
                c.Resolve<AdPoolsManager>(),
                c.Resolve<AdToShowSelector>()
            ));

    /// <summary>
    /// In the entry point's factory, the arguments after AdModuleErrorReporter fill its params
    /// array of services, so a new IAdModuleService has to be added there as well as registered.
    /// AdPoolsManager has its own parameter, and the entry point puts it first in the list for its
    /// base class. Listing it again would risk starting it twice, which would subscribe its event
    /// handlers twice. The two analytics objects created inline are not registered, so other
    /// services cannot resolve them.
    /// </summary>
    private void InstallUnits() =>
        container
            .RegisterDefault<AdInfoService_v3_0>()
            .Register(c => new MaxAdUnitExtraParameters(
                platform.Network,
                c.Resolve<AdSettingsHolder>(),
                c.Resolve<CooldownSettingsProvider>()
            ))
            .Register(static c => new BannerAdAnalytics_v3_0(
                c.Resolve<AnalyticsSenders>(),
                c.Resolve<IAdModuleLogger>()
            ))
            .Register(static c => new InterstitialAdAnalytics(
                c.Resolve<AnalyticsSenders>(),
                c.Resolve<AdInfoService_v3_0>(),
                c.Resolve<AdViewCounters>(),
                c.Resolve<AdAnalyticsSettings>(),
                c.Resolve<BigAdEventsProvider>(),
                c.Resolve<ICooldownSettingsProvider>()
            ))
            .Register(static c => new RewardedAdAnalytics(
                c.Resolve<AnalyticsSenders>(),
                c.Resolve<AdInfoService_v3_0>(),
                c.Resolve<AdViewCounters>(),
                c.Resolve<AdAnalyticsSettings>(),
                c.Resolve<BigAdEventsProvider>()
            ))
            .Register(c => new MaxBannerLoader_v3_0(
                platform.Network,
                c.Resolve<AmazonBannerAdLoader>(),
                c.Resolve<AdSettingsHolder>(),
                c.Resolve<BannerAdAnalytics_v3_0>(),
                c.Resolve<AdInfoService_v3_0>(),
                c.Resolve<BannerAdLoadEventsProvider>(),
                c.Resolve<CooldownSettingsProvider>()
            ))
            .Register(c => new BannerAdUnit_v3_0(
                platform.Network,
                c.Resolve<BannerAdAnalytics_v3_0>(),
                c.Resolve<MaxBannerLoader_v3_0>(),
                c.Resolve<BannerVisibilityCoordinator>(),
                c.Resolve<IAdModuleLogger>()
            ))
            .Register(c => new InterstitialAdUnit_v3_0(CreateUnitServices(c), c.Resolve<InterstitialAdAnalytics>()))
            .Register(c => new RewardedAdUnit_v3_0(CreateUnitServices(c), c.Resolve<RewardedAdAnalytics>()))
            .Register(static c => new AdvertisementModuleEntryPoint(
                c.Resolve<EntryPointServices>(),
                c.Resolve<MaxAdUnitExtraParameters>(),
                c.Resolve<AdUnitLoadStrategyProvider>(),
                c.Resolve<AdPoolSessionProvider>(),
                c.Resolve<AdPoolPayloadEncryptor>(),
                c.Resolve<AdPoolClient>(),
                c.Resolve<AdPoolsManager>(),
                c.Resolve<CooldownSettingsProvider>(),
                c.Resolve<AdModuleErrorReporter>(),
                c.Resolve<ConsentForwarder>(),
                c.Resolve<PoolingBigAdShower>(),
                c.Resolve<AdPlaytimeTracker>(),
                c.Resolve<AdRevenueTracker>(),
                new InterstitialAdNotStartedAnalytics_v3_0(
                    c.Resolve<AnalyticsSenders>(),
                    c.Resolve<BigAdEventsProvider>(),
                    c.Resolve<InterstitialAdUnit_v3_0>(),
                    c.Resolve<AdToShowSelector>()
                ),
                new RewardedAdNotStartedAnalytics_v3_0(
                    c.Resolve<AnalyticsSenders>(),
                    c.Resolve<BigAdEventsProvider>(),
                    c.Resolve<RewardedAdUnit_v3_0>(),
                    c.Resolve<AdToShowSelector>()
                ),
                c.Resolve<BannerAdUnit_v3_0>(),
                c.Resolve<InterstitialAdUnit_v3_0>(),
                c.Resolve<RewardedAdUnit_v3_0>()
            ));

    /// <summary>
    /// Creates the manager of the ad pools. The services of its ad loops depend on the manager itself, so they are
    /// resolved only when the loops are created.
    /// </summary>
    private static AdPoolsManager CreatePoolsManager(ServiceContainer c)
    {
        // Created once and captured by the factory below, so the loops of both pools share these
        // listeners. Unlike AdLoopServices, they are resolved while the manager is still being
        // built, so they must not depend on the manager.
        var listeners = new AdLoopListeners(
            c.Resolve<IAdModuleLogger>(),
            c.Resolve<BigAdEventsProvider>(),
            c.Resolve<AdRequestAnalytics>(),
            c.Resolve<AdInfoService_v3_0>(),
            c.Resolve<InterstitialAdAnalytics>(),
            c.Resolve<RewardedAdAnalytics>()
        );
        // The last argument runs only when a pool asks for a loop, and pools are created by
        // CreatePools on the finished manager. Resolving AdLoopServices outside this lambda would
        // lead back here: it needs AdToShowSelector, which needs AdPoolsManager, and also
        // AdPoolClient, whose request factory needs the manager too.
        return new(
            c.Resolve<AdSettingsHolder>(),
            c.Resolve<CooldownSettingsProvider>(),
            c.Resolve<AdPoolSettingsUpdater>(),
            c.Resolve<BigAdEventsProvider>(),
            c.Resolve<AdModuleErrorReporter>(),
            (type, settings, typeSettings, config, takesPreBids, loadSlots) =>
                new(
                    FullscreenTypeServices.Of(type, c),
                    settings,
                    typeSettings,
                    config,
                    takesPreBids,
                    loadSlots,
                    listeners,
                    c.Resolve<AdLoopServices>()
                )
        );
    }

    /// <summary>
    /// Called once for each full-screen unit, so each gets its own bundle, filled from the same
    /// container. It is an instance method because it needs the platform's network, which is why
    /// the factories calling it cannot be static.
    /// </summary>
    private BigAdUnitServices CreateUnitServices(ServiceContainer c) =>
        new(
            platform.Network,
            c.Resolve<PoolingBigAdShower>(),
            c.Resolve<BigAdEventsProvider>(),
            c.Resolve<AdViewCounters>(),
            c.Resolve<MaxAdUnitExtraParameters>(),
            c.Resolve<IAdModuleLogger>(),
            AdUnitLoadStrategy.Pooling_v3_0
        );
}
