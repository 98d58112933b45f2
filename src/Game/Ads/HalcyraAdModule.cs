/*
 * Adapts the static ad service to the module interface, mainly by turning its global events into
 * one callback per requested show. A show method stores the caller's callback, and the handlers
 * registered in the constructor call it on close or drop it on failure. If the service refuses a
 * show, the module raises the failure event itself, so that the request still gets a result. The
 * module's events keep no subscribers of their own but pass them to the static ones, so
 * Halcyra.Reset removes these too, along with the constructor's handlers.
 */
namespace Lexora.Services;

/// <summary>Makes the ad network available as an <see cref="IAdModule"/>.</summary>
public sealed class HalcyraAdModule : IAdModule
{
    // Callbacks that are called when the current ad is closed. Null if no ad is shown.
    private Action? interstitialClosed;
    /// <summary>
    /// There is one slot for each ad type, so a second request of the same type replaces the
    /// callback of the first.
    /// </summary>
    private Action<bool>? rewardedClosed;

    public HalcyraAdModule()
    {
        Halcyra.InterstitialGoingToShowEvent += _ => OnAdStarted?.Invoke(AdType.Interstitial);
        Halcyra.RewardedGoingToShowEvent += _ => OnAdStarted?.Invoke(AdType.Rewarded);
        // A failed show drops the callback without calling it, because the caller learns of the
        // failure from the event. This handler is registered before any that are added through
        // this module, so those can request another ad without having its new callback erased
        // here.
        Halcyra.InterstitialAdFailedToDisplayEvent += _ => interstitialClosed = null;
        Halcyra.RewardedAdFailedToDisplayEvent += _ => rewardedClosed = null;
        Halcyra.InterstitialAdClosedEvent += () =>
        {
            // The field is cleared before the call, because the callback may request the next ad.
            // Clearing it afterwards would erase the callback that this request has just stored.
            var closed = interstitialClosed;
            interstitialClosed = null;
            closed?.Invoke();
        };
        Halcyra.RewardedAdClosedEvent += isRewarded =>
        {
            var closed = rewardedClosed;
            rewardedClosed = null;
            closed?.Invoke(isRewarded);
        };
    }

    [Unused]
    public event Action<AdType>? OnAdStarted;

    public event Action<HalcyraAdInfo> RewardedAdLoadedEvent
    {
        add => Halcyra.RewardedAdLoadedEvent += value;
        remove => Halcyra.RewardedAdLoadedEvent -= value;
    }

    public event Action<HalcyraAdInfo> BannerAdLoadedEvent
    {
        add => Halcyra.BannerAdLoadedEvent += value;
        remove => Halcyra.BannerAdLoadedEvent -= value;
    }

    /// <summary>
    /// Replaces the interface's default accessors, which ignore subscribers. The same holds for the
    /// other events that only analytics needs.
    /// </summary>
    public event Action<HalcyraAdInfo> AdRevenuePaidEvent
    {
        add => Halcyra.AdRevenuePaidEvent += value;
        remove => Halcyra.AdRevenuePaidEvent -= value;
    }

    public event Action<HalcyraAdInfo> InterstitialAdLoadedEvent
    {
        add => Halcyra.InterstitialAdLoadedEvent += value;
        remove => Halcyra.InterstitialAdLoadedEvent -= value;
    }

    public event Action<HalcyraAdInfo> InterstitialAdDisplayedEvent
    {
        add => Halcyra.InterstitialAdDisplayedEvent += value;
        remove => Halcyra.InterstitialAdDisplayedEvent -= value;
    }

    public event Action<HalcyraAdInfo> InterstitialGoingToShowEvent
    {
        add => Halcyra.InterstitialGoingToShowEvent += value;
        remove => Halcyra.InterstitialGoingToShowEvent -= value;
    }

    public event Action<HalcyraErrorInfo> InterstitialAdFailedToDisplayEvent
    {
        add => Halcyra.InterstitialAdFailedToDisplayEvent += value;
        remove => Halcyra.InterstitialAdFailedToDisplayEvent -= value;
    }

    public event Action<HalcyraAdInfo> InterstitialAdReviewCreativeIdGeneratedEvent
    {
        add => Halcyra.InterstitialAdReviewCreativeIdGeneratedEvent += value;
        remove => Halcyra.InterstitialAdReviewCreativeIdGeneratedEvent -= value;
    }

    public event Action<HalcyraAdInfo> RewardedAdDisplayedEvent
    {
        add => Halcyra.RewardedAdDisplayedEvent += value;
        remove => Halcyra.RewardedAdDisplayedEvent -= value;
    }

    public event Action<HalcyraAdInfo> RewardedGoingToShowEvent
    {
        add => Halcyra.RewardedGoingToShowEvent += value;
        remove => Halcyra.RewardedGoingToShowEvent -= value;
    }

    public event Action<HalcyraErrorInfo> RewardedAdFailedToDisplayEvent
    {
        add => Halcyra.RewardedAdFailedToDisplayEvent += value;
        remove => Halcyra.RewardedAdFailedToDisplayEvent -= value;
    }

    public event Action<HalcyraAdInfo> RewardedAdReviewCreativeIdGeneratedEvent
    {
        add => Halcyra.RewardedAdReviewCreativeIdGeneratedEvent += value;
        remove => Halcyra.RewardedAdReviewCreativeIdGeneratedEvent -= value;
    }

    /// <summary>
    /// False means that the game has to send analytics itself, based on the events above.
    /// </summary>
    public bool HandlesAnalyticsInternally => false;

    public bool IsInterstitialAdAvailable(string placement) => Halcyra.IsInterstitialAdAvailable(placement);

    public bool IsRewardedAdAvailable(string placement) => Halcyra.IsRewardedAdAvailable(placement);

    public bool IsBannerAdAvailable(string placement) => Halcyra.IsBannerAdAvailable(placement);

    public void ShowInterstitialAd(string placement, Action onClosed, EventParameters? contextParams)
    {
        // Stored before the show starts, so that it is in place for events raised during the call.
        interstitialClosed = onClosed;
        if (!Halcyra.ShowInterstitialAd(placement))
        {
            // Posted rather than raised here, because the interface promises a result only after
            // this method has returned. The event also reaches the constructor's handler, which
            // drops the callback stored above.
            Frame.Post(() => Halcyra.InterstitialAdFailedToDisplayEvent?.Invoke(CreateNoAdError(placement)));
        }
    }

    public void ShowRewardedAd(string placement, Action<bool> onClosed, EventParameters? contextParams)
    {
        // Kept apart from the interstitial callback, since this one also receives whether the
        // reward was earned.
        rewardedClosed = onClosed;
        if (!Halcyra.ShowRewardedAd(placement))
        {
            Frame.Post(() => Halcyra.RewardedAdFailedToDisplayEvent?.Invoke(CreateNoAdError(placement)));
        }
    }

    public bool ShowBannerAd(string placement)
    {
        // An exception from the service counts as no banner: it is logged as a warning, and the
        // caller gets false.
        try
        {
            return Halcyra.IsBannerAdAvailable(placement) && Halcyra.ShowBannerAd(placement);
        }
        catch (Exception exception)
        {
            Log.Warning($"[HalcyraAdModule] ShowBannerAd failed: {exception.WithStackTrace()}");
            return false;
        }
    }

    public void HideBannerAd() => Halcyra.HideBannerAd();

    /// <summary>
    /// Describes a refusal for which the service gave no error record. Only the placement is known
    /// about the ad, so the other fields of AdInfo keep their defaults.
    /// </summary>
    private static HalcyraErrorInfo CreateNoAdError(string placement) =>
        new()
        {
            Code = -1,
            Message = "No ad could be shown",
            AdInfo = new() { Placement = placement },
        };
}
