namespace Lexora.Services;

/// <summary>
/// Source of ads. Each requested show ends in exactly one way: either <c>onClosed</c> is called or the
/// failed-to-display event is raised. Both only happen after the method that shows the ad has returned.
/// </summary>
public interface IAdModule
{
    event Action<HalcyraAdInfo> RewardedAdLoadedEvent;

    event Action<HalcyraAdInfo> BannerAdLoadedEvent;

    event Action<HalcyraErrorInfo> InterstitialAdFailedToDisplayEvent;

    event Action<HalcyraErrorInfo> RewardedAdFailedToDisplayEvent;

    // Events that are only needed for analytics. Modules that send their own analytics never raise them.
    event Action<AdType> OnAdStarted
    {
        add { }
        remove { }
    }
    event Action<HalcyraAdInfo> AdRevenuePaidEvent
    {
        add { }
        remove { }
    }
    event Action<HalcyraAdInfo> InterstitialAdLoadedEvent
    {
        add { }
        remove { }
    }
    event Action<HalcyraAdInfo> InterstitialAdDisplayedEvent
    {
        add { }
        remove { }
    }
    event Action<HalcyraAdInfo> InterstitialGoingToShowEvent
    {
        add { }
        remove { }
    }
    event Action<HalcyraAdInfo> InterstitialAdReviewCreativeIdGeneratedEvent
    {
        add { }
        remove { }
    }
    event Action<HalcyraAdInfo> RewardedAdDisplayedEvent
    {
        add { }
        remove { }
    }
    event Action<HalcyraAdInfo> RewardedGoingToShowEvent
    {
        add { }
        remove { }
    }
    event Action<HalcyraAdInfo> RewardedAdReviewCreativeIdGeneratedEvent
    {
        add { }
        remove { }
    }

    /// <summary>Whether the module sends its own analytics.</summary>
    bool HandlesAnalyticsInternally { get; }

    bool IsInterstitialAdAvailable(string placement);

    bool IsRewardedAdAvailable(string placement);

    bool IsBannerAdAvailable(string placement);

    /// <summary>Shows an interstitial.</summary>
    /// <param name="contextParams">Additional parameters for the module's analytics events.</param>
    void ShowInterstitialAd(string placement, Action onClosed, EventParameters? contextParams);

    /// <summary>Shows a rewarded ad.</summary>
    /// <param name="onClosed">Called when the ad was closed, with true if the reward was earned.</param>
    /// <inheritdoc cref="ShowInterstitialAd"/>
    void ShowRewardedAd(string placement, Action<bool> onClosed, EventParameters? contextParams);

    /// <summary>Shows the banner.</summary>
    /// <returns>
    /// False if no banner is available. Modules that show the banner as soon as it is loaded always return true.
    /// </returns>
    bool ShowBannerAd(string placement);

    void HideBannerAd();
}
