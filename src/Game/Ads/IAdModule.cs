namespace Lexora.Services;

/// <summary>
/// A source of adverts as the game uses it. Every show that was asked for has one end: either <c>onClosed</c> is called, or its
/// failed-to-display event comes, never within the call.
/// </summary>
public interface IAdModule
{
    event Action<AdType> OnAdStarted;

    event Action<HalcyraAdInfo> RewardedAdLoadedEvent;

    event Action<HalcyraAdInfo> BannerAdLoadedEvent;

    event Action<HalcyraAdInfo> AdRevenuePaidEvent;

    event Action<HalcyraAdInfo> InterstitialAdLoadedEvent;

    event Action<HalcyraAdInfo> InterstitialAdDisplayedEvent;

    event Action<HalcyraAdInfo> InterstitialGoingToShowEvent;

    event Action<HalcyraErrorInfo> InterstitialAdFailedToDisplayEvent;

    event Action<HalcyraAdInfo> InterstitialAdReviewCreativeIdGeneratedEvent;

    event Action<HalcyraAdInfo> RewardedAdDisplayedEvent;

    event Action<HalcyraAdInfo> RewardedGoingToShowEvent;

    event Action<HalcyraErrorInfo> RewardedAdFailedToDisplayEvent;

    event Action<HalcyraAdInfo> RewardedAdReviewCreativeIdGeneratedEvent;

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
