/*
 * Keeps one pool of ad loops for rewarded ads and one for interstitials, and chooses the most
 * valuable loaded ad from them. Start creates the pools as soon as the network is initialized, and
 * each pool adds its loops after its configured delay. Choose is also handed to the loops, which
 * use it to report whether a newly loaded ad would be shown next.
 */
namespace EmberwickGames.Ads.Internal.Pooling_v2_6;

/// <summary>Shows the ad with the highest revenue. Loading starts when the ad network is initialized.</summary>
internal sealed class BigAdsPoolProvider(
    IMediationSdk network,
    AdSettingsHolder settings,
    BigAdEventsProvider events,
    IAdModuleLogger logger,
    AdModuleLogWriter log,
    Func<AdUnitType, FullscreenTypeServices> getTypeServices,
    AdLoopListeners listeners
) : BigAdShower<AdLoop_v2_6>(events, logger, log)
{
    /// <summary>
    /// Members use this field rather than capturing the parameter, which the base class receives
    /// too.
    /// </summary>
    private readonly BigAdEventsProvider events = events;
    private BigAdsPool? rewardedPool;
    private BigAdsPool? interstitialPool;

    /// <summary>
    /// Empty until the pools exist and their initial delays have passed.
    /// </summary>
    protected override IEnumerable<AdLoop_v2_6> Loops =>
        [.. interstitialPool?.Loops ?? [], .. rewardedPool?.Loops ?? []];

    /// <summary>Whether an interstitial may replace a rewarded ad.</summary>
    private bool IsFlexible => settings.Settings?.Rewarded?.IsFlexible == true;

    public override void Start(AdModuleSettings started)
    {
        base.Start(started);
        events.GetReadyAdsCountRequested += GetReadyCount;
        // Subscribing before the check covers both cases; StartPools ignores a second call.
        network.Initialized += OnSdkInitialized;
        if (network.IsInitialized)
        {
            StartPools();
        }
    }

    public override void Stop()
    {
        base.Stop();
        events.GetReadyAdsCountRequested -= GetReadyCount;
        network.Initialized -= OnSdkInitialized;
        rewardedPool?.Dispose();
        interstitialPool?.Dispose();
    }

    /// <summary>
    /// With flexible settings, two ready rewarded ads and one interstitial count as three rewarded
    /// ads, but still as one interstitial.
    /// </summary>
    protected override int GetReadyCount(AdUnitType type) =>
        type switch
        {
            AdUnitType.Interstitial => interstitialPool?.ReadyCount ?? 0,
            AdUnitType.Rewarded => (rewardedPool?.ReadyCount ?? 0)
                + (IsFlexible ? GetReadyCount(AdUnitType.Interstitial) : 0),
            _ => 0,
        };

    protected override AdLoop_v2_6? Choose(AdUnitType type)
    {
        var interstitial = interstitialPool?.GetMostValuable();
        if (type == AdUnitType.Interstitial)
        {
            return interstitial;
        }

        var rewarded = rewardedPool?.GetMostValuable();
        // Without a rewarded ad, negative infinity lets any interstitial with a revenue win. A
        // missing interstitial makes the comparison false, and equal revenues favour the rewarded
        // ad.
        return IsFlexible && interstitial?.Revenue > (rewarded?.Revenue ?? double.NegativeInfinity)
            ? interstitial
            : rewarded;
    }

    private void OnSdkInitialized(MediationConfiguration configuration) => StartPools();

    private void StartPools()
    {
        if (rewardedPool == null)
        {
            rewardedPool = StartPool(AdUnitType.Rewarded);
            interstitialPool = StartPool(AdUnitType.Interstitial);
        }
    }

    private BigAdsPool StartPool(AdUnitType type)
    {
        var config = settings.GetLoadingConfig(type);
        var pool = new BigAdsPool(config);
        // Interstitial changes are also raised as rewarded ones, because a flexible interstitial
        // can change HasRewarded.
        pool.ReadyChanged += () => events.RaiseAdStateChanged(AdUnitType.Rewarded, HasRewarded);
        pool.StartAsync(
                (adUnitId, loadSlots) => new(getTypeServices(type), adUnitId, config, loadSlots, listeners, Choose)
            )
            .Forget();
        return pool;
    }
}
