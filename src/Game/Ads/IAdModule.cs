namespace Lexora.Services;

/// <summary>
/// A source of adverts as the game uses it. Every show that was asked for has one end: either <c>onClosed</c> is called, or its
/// failed-to-display event comes, never within the call.
/// </summary>
public interface IAdModule
{
    event Action<HalcyraAdInfo> RewardedAdLoadedEvent;

    event Action<HalcyraAdInfo> BannerAdLoadedEvent;

    event Action<HalcyraErrorInfo> InterstitialAdFailedToDisplayEvent;

    event Action<HalcyraErrorInfo> RewardedAdFailedToDisplayEvent;

    // The game needs these for its analytics alone. Who tells those by itself never raises them.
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

    /// <summary>Whether it tells analytics by itself what it shows.</summary>
    bool HandlesAnalyticsInternally { get; }

    bool IsInterstitialAdAvailable(string placement);

    bool IsRewardedAdAvailable(string placement);

    bool IsBannerAdAvailable(string placement);

    /// <param name="contextParams">What its analytics add to their events.</param>
    void ShowInterstitialAd(string placement, Action onClosed, EventParameters? contextParams);

    /// <param name="onClosed">With whether the reward was earned.</param>
    /// <inheritdoc cref="ShowInterstitialAd"/>
    void ShowRewardedAd(string placement, Action<bool> onClosed, EventParameters? contextParams);

    /// <returns>Whether a show was started.</returns>
    bool ShowBannerAd(string placement);

    void HideBannerAd();
}
