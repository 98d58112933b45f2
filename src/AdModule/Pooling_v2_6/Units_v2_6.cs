/*
 * Gives the shared analytics, banner and ad unit classes their own types for this strategy, under
 * which the installer registers and resolves them. Constructors ask for these specific types, so a
 * service of another strategy can't be passed by mistake. Most classes only forward arguments to
 * their base class; the choices made here are the missing cooldown, the flow number and the banner
 * that isn't kept.
 */
namespace EmberwickGames.Ads.Internal.Pooling_v2_6;

/// <summary>
/// The banner loader writes here, and the pool listeners and full-screen analytics receive it too,
/// so they need the same instance to share data.
/// </summary>
internal sealed class AdInfoService_v2_6 : AdInfoService;

internal sealed class BannerAdAnalytics_v2_6(AnalyticsSenders senders, IAdModuleLogger logger)
    : BannerAdAnalytics(senders, logger, senders.Amplitude);

internal sealed class InterstitialAdAnalytics(
    AnalyticsSenders senders,
    AdInfoService_v2_6 infos,
    AdViewCounters views,
    AdAnalyticsSettings settings,
    BigAdEventsProvider events
) : BigAdAnalytics(AdUnitType.Interstitial, senders, infos, views, settings, events, cooldown: null, senders.Amplitude);

internal sealed class RewardedAdAnalytics(
    AnalyticsSenders senders,
    AdInfoService_v2_6 infos,
    AdViewCounters views,
    AdAnalyticsSettings settings,
    BigAdEventsProvider events
) : BigAdAnalytics(AdUnitType.Rewarded, senders, infos, views, settings, events, cooldown: null, senders.Amplitude);

internal sealed class InterstitialAdNotStartedAnalytics_v2_6(
    AnalyticsSenders senders,
    BigAdEventsProvider events,
    InterstitialAdUnit_v2_6 unit
) : AdNotStartedAnalytics(AdUnitType.Interstitial, senders, events, unit, Flow)
{
    /// <summary>
    /// Both keys carry 2, the same flow number that AdLoop_v2_6 puts into its load responses. The
    /// rewarded counterpart below passes this method as well.
    /// </summary>
    public static EventParameters Flow() =>
        new() { { "flow_s", AdLoop_v2_6.Flow_v2_6 }, { "flow", AdLoop_v2_6.Flow_v2_6 } };
}

internal sealed class RewardedAdNotStartedAnalytics_v2_6(
    AnalyticsSenders senders,
    BigAdEventsProvider events,
    RewardedAdUnit_v2_6 unit
) : AdNotStartedAnalytics(AdUnitType.Rewarded, senders, events, unit, InterstitialAdNotStartedAnalytics_v2_6.Flow);

/// <summary>Creates a new banner each time a banner is shown, instead of keeping the previous one.</summary>
internal sealed class MaxBannerLoader_v2_6(
    IMediationSdk network,
    AmazonBannerAdLoader preBids,
    AdSettingsHolder settings,
    BannerAdAnalytics_v2_6 analytics,
    AdInfoService_v2_6 infos,
    BannerAdLoadEventsProvider events
) : MaxBannerLoader(network, preBids, settings, analytics, infos, events, keepsBanner: false)
{
    private readonly AdSettingsHolder settings = settings;

    /// <summary>
    /// Order matters to the base class: for the IDs A and B, it requests the bid for B but creates
    /// the banner with A. An empty list makes the load return false before a bid is requested.
    /// </summary>
    protected override IEnumerable<string> GetAdUnitIds() => settings.GetAdUnitIds(AdUnitType.Banner);
}

internal sealed class BannerAdUnit_v2_6(
    IMediationSdk network,
    BannerAdAnalytics_v2_6 analytics,
    MaxBannerLoader_v2_6 loader,
    BannerVisibilityCoordinator coordinator,
    IAdModuleLogger logger
) : BannerAdUnit(network, analytics, loader, coordinator, logger);

internal sealed class InterstitialAdUnit_v2_6(BigAdUnitServices services, InterstitialAdAnalytics analytics)
    : InterstitialAdUnit(services, analytics);

internal sealed class RewardedAdUnit_v2_6(BigAdUnitServices services, RewardedAdAnalytics analytics)
    : RewardedAdUnit(services, analytics);
