/*
 * Adapts the shared analytics, banner and ad unit classes to this strategy. Most types here only
 * fix the ad type and name the concrete services they need, so that the container can tell them
 * apart by type and each unit gets the matching analytics. Behavior is added only in the banner's
 * choice of ad units and in the flow parameters for ads that did not start.
 */
namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

internal sealed class AdInfoService_v3_0 : AdInfoService;

internal sealed class BannerAdAnalytics_v3_0(AnalyticsSenders senders, IAdModuleLogger logger)
    : BannerAdAnalytics(senders, logger, senders.Amplitude, senders.Capture);

internal sealed class InterstitialAdAnalytics(
    AnalyticsSenders senders,
    AdInfoService_v3_0 infos,
    AdViewCounters views,
    AdAnalyticsSettings settings,
    BigAdEventsProvider events,
    ICooldownSettingsProvider cooldown
)
    : BigAdAnalytics(
        AdUnitType.Interstitial,
        senders,
        infos,
        views,
        settings,
        events,
        cooldown,
        senders.Amplitude,
        senders.Capture
    );

/// <summary>
/// Passes no cooldown settings, unlike the interstitial analytics.
/// </summary>
internal sealed class RewardedAdAnalytics(
    AnalyticsSenders senders,
    AdInfoService_v3_0 infos,
    AdViewCounters views,
    AdAnalyticsSettings settings,
    BigAdEventsProvider events
)
    : BigAdAnalytics(
        AdUnitType.Rewarded,
        senders,
        infos,
        views,
        settings,
        events,
        cooldown: null,
        senders.Amplitude,
        senders.Capture
    );

/// <summary>
/// The lambda reads LastSelected when it is called, not at construction, and yields null if nothing
/// is selected.
/// </summary>
internal sealed class InterstitialAdNotStartedAnalytics_v3_0(
    AnalyticsSenders senders,
    BigAdEventsProvider events,
    InterstitialAdUnit_v3_0 unit,
    AdToShowSelector selector
)
    : AdNotStartedAnalytics(AdUnitType.Interstitial, senders, events, unit, () =>
        selector.LastSelected?.FlowInfo.ToParameters()
    );

/// <summary>
/// If the pools are flexible, the selected loop may be an interstitial that replaces the rewarded
/// ad.
/// </summary>
internal sealed class RewardedAdNotStartedAnalytics_v3_0(
    AnalyticsSenders senders,
    BigAdEventsProvider events,
    RewardedAdUnit_v3_0 unit,
    AdToShowSelector selector
)
    : AdNotStartedAnalytics(AdUnitType.Rewarded, senders, events, unit, () =>
        selector.LastSelected?.FlowInfo.ToParameters()
    );

/// <summary>Loads the banner once and reuses it. Uses the backend's ad units if there are any.</summary>
internal sealed class MaxBannerLoader_v3_0(
    IMediationSdk network,
    AmazonBannerAdLoader preBids,
    AdSettingsHolder settings,
    BannerAdAnalytics_v3_0 analytics,
    AdInfoService_v3_0 infos,
    BannerAdLoadEventsProvider events,
    CooldownSettingsProvider backend
) : MaxBannerLoader(network, preBids, settings, analytics, infos, events, keepsBanner: true)
{
    /// <summary>
    /// Inside members, this name means the field; the initializer and the base call use the
    /// constructor parameter, which is therefore not captured separately.
    /// </summary>
    private readonly AdSettingsHolder settings = settings;

    /// <summary>
    /// The null-forgiving operator relies on HasBannerAdUnits being true only if Banner is set.
    /// </summary>
    protected override IEnumerable<string> GetAdUnitIds() =>
        backend.HasBannerAdUnits
            ? backend.AdConfigBundle.Banner!.GetAdUnitIds()
            : settings.GetAdUnitIds(AdUnitType.Banner);
}

internal sealed class BannerAdUnit_v3_0(
    IMediationSdk network,
    BannerAdAnalytics_v3_0 analytics,
    MaxBannerLoader_v3_0 loader,
    BannerVisibilityCoordinator coordinator,
    IAdModuleLogger logger
) : BannerAdUnit(network, analytics, loader, coordinator, logger);

internal sealed class InterstitialAdUnit_v3_0(BigAdUnitServices services, InterstitialAdAnalytics analytics)
    : InterstitialAdUnit(services, analytics);

internal sealed class RewardedAdUnit_v3_0(BigAdUnitServices services, RewardedAdAnalytics analytics)
    : RewardedAdUnit(services, analytics);
