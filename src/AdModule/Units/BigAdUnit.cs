/*
 * Runs full-screen ads through a provider and translates its events into those of one ad type.
 * ShowAsync hands the request to the provider, while completed, loaded and showing events come
 * back through BigAdEventsProvider with their ad type, which the handlers compare with their own.
 * The two subclasses differ in when they report completion: an interstitial when the ad has been
 * hidden, a rewarded ad when ShowAdAsync has returned its result.
 */
namespace EmberwickGames.Ads.Internal;

/// <summary>Services for the full-screen ad units of one loading strategy.</summary>
internal sealed record BigAdUnitServices(
    IMediationSdk Network,
    IBigAdProvider Ads,
    BigAdEventsProvider Events,
    AdViewCounters Views,
    MaxAdUnitExtraParameters Parameters,
    IAdModuleLogger Logger,
    AdUnitLoadStrategy LoadStrategy
)
{
    /// <summary>
    /// Whether the interstitial ad unit also reports loaded and shown rewarded ads to the game, and vice versa.
    /// </summary>
    public bool ForwardsAllAdTypes => LoadStrategy == AdUnitLoadStrategy.Pooling_v3_0;
}

/// <summary>
/// Base class of interstitial and rewarded ad units. Each loading strategy has its own implementation.
/// </summary>
internal abstract class BigAdUnit(AdUnitType type, BigAdUnitServices services, BigAdAnalytics analytics)
    : AdUnit(type, services.Network, analytics),
        IBigAdUnit
{
    private readonly AdUnitType type = type;
    private readonly IFullscreenAds format =
        type == AdUnitType.Interstitial ? services.Network.Interstitials : services.Network.RewardedAds;

    public event Action<AdHiddenPayload>? AdHidden;

    public event Action? AdLoaded;

    public override bool IsReady =>
        IsSdkReady && (type == AdUnitType.Interstitial ? services.Ads.HasInterstitial : services.Ads.HasRewarded);

    public override void Start(AdModuleSettings settings)
    {
        // This can call OnSdkInitialized at once, so that override runs before the subscriptions
        // below if the network is already initialized.
        base.Start(settings);
        format.RevenuePaid += OnAdRevenuePaid;
        services.Events.AdCompleted += OnAdCompleted;
        services.Events.AdLoaded += OnAdLoaded;
        services.Events.AdShowing += OnAdShowing;
    }

    public override void Stop()
    {
        base.Stop();
        format.RevenuePaid -= OnAdRevenuePaid;
        services.Events.AdCompleted -= OnAdCompleted;
        services.Events.AdLoaded -= OnAdLoaded;
        services.Events.AdShowing -= OnAdShowing;
    }

    public async Task<bool> ShowAsync(AdUnitContext context)
    {
        context.Type = type;
        // Tests IsSdkReady and not IsReady, so the provider receives the request even when it has
        // no ad of this type, and decides the result itself. This early return skips
        // OnShowFinished, so a rewarded unit raises no completion event here.
        if (!IsSdkReady)
        {
            return false;
        }

        try
        {
            var result = await services.Ads.ShowAdAsync(type, context);
            // Runs inside the try block: an exception from a completion handler is logged, and
            // ShowAsync returns false.
            OnShowFinished(result);
            return result;
        }
        catch (Exception exception)
        {
            services.Logger.LogFailure(
                services.LoadStrategy == AdUnitLoadStrategy.Pooling_v2_6
                    ? $"[{type}AdUnit.ShowAsync] [{type}] Placement: {context.Placement}"
                    : $"[BigAdUnit.ShowAsync] [{type}] Placement {context.Placement}",
                exception
            );
            return false;
        }
    }

    protected override void OnSdkInitialized()
    {
        base.OnSdkInitialized();
        services.Parameters.ApplyAutoRetrySettings(type);
    }

    protected virtual void OnShowFinished(bool result) { }

    protected virtual void OnHiddenCompleted() { }

    private void OnAdCompleted(AdUnitType completed, AdHiddenPayload payload)
    {
        // Not widened by ForwardsAllAdTypes; otherwise a hidden rewarded ad would also change the
        // view count and show time of the interstitial unit.
        if (completed == type)
        {
            services.Views.Increment(type);
            // The count and the time are updated first, so that AdHidden handlers read the new
            // values.
            RecordShowTime();
            AdHidden?.Invoke(payload);
            OnHiddenCompleted();
        }
    }

    private void OnAdLoaded(AdUnitType loaded)
    {
        // With Pooling_v3_0, a loaded rewarded ad raises AdLoaded on the interstitial unit too,
        // although that unit's IsReady still asks for an interstitial. The event alone doesn't
        // prove that this unit has an ad.
        if (services.ForwardsAllAdTypes || loaded == type)
        {
            AdLoaded?.Invoke();
        }
    }

    private void OnAdShowing(AdUnitType showing, AdUnitContext context)
    {
        if (services.ForwardsAllAdTypes || showing == type)
        {
            RaiseGoingToShow();
        }
    }
}

internal abstract class InterstitialAdUnit(BigAdUnitServices services, BigAdAnalytics analytics)
    : BigAdUnit(AdUnitType.Interstitial, services, analytics),
        IInterstitialAd
{
    protected override void OnHiddenCompleted() => RaiseCompleted();
}

internal abstract class RewardedAdUnit(BigAdUnitServices services, BigAdAnalytics analytics)
    : BigAdUnit(AdUnitType.Rewarded, services, analytics),
        IRewardedAd
{
    public event Action<bool>? OnCompletedWithResult;

    protected override void OnShowFinished(bool result)
    {
        // The result goes out before the plain completion event, so OnCompleted handlers run after
        // the outcome has been reported.
        OnCompletedWithResult?.Invoke(result);
        RaiseCompleted();
    }
}
