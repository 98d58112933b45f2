namespace OrreryGames.Halcyra;

/// <summary>Base class of ad services. The default implementation has no ads.</summary>
public abstract class HalcyraBase : Component
{
    public Action? InterstitialAdClosedEvent { get; set; }

    /// <summary>Called when a rewarded ad was closed, with true if the reward was earned.</summary>
    public Action<bool>? RewardedAdClosedEvent { get; set; }

    public Action<HalcyraAdInfo>? BannerAdLoadedEvent { get; set; }

    public Action<HalcyraAdInfo>? InterstitialAdLoadedEvent { get; set; }

    public Action<HalcyraErrorInfo>? InterstitialAdFailedToDisplayEvent { get; set; }

    public Action? InterstitialAdClickedEvent { get; set; }

    public Action<HalcyraAdInfo>? RewardedAdLoadedEvent { get; set; }

    public Action<HalcyraAdInfo>? InterstitialAdReviewCreativeIdGeneratedEvent { get; set; }

    public Action<HalcyraAdInfo>? RewardedAdReviewCreativeIdGeneratedEvent { get; set; }

    public Action<HalcyraErrorInfo>? RewardedAdFailedToDisplayEvent { get; set; }

    public Action<HalcyraAdInfo>? RewardedAdDisplayedEvent { get; set; }

    public Action<HalcyraAdInfo>? InterstitialAdDisplayedEvent { get; set; }

    public Action? RewardedAdClickedEvent { get; set; }

    public Action<HalcyraAdInfo>? AdRevenuePaidEvent { get; set; }

    public Action? ServiceInitialized { get; set; }

    /// <summary>Called just before an ad is shown.</summary>
    public Action<HalcyraAdInfo>? InterstitialGoingToShowEvent { get; set; }

    /// <inheritdoc cref="InterstitialGoingToShowEvent"/>
    public Action<HalcyraAdInfo>? RewardedGoingToShowEvent { get; set; }

    /// <summary>Initializes the service.</summary>
    /// <param name="hasConsent">Whether ads may be personalized; null if unknown.</param>
    /// <param name="doNotSell">Whether the player's data must not be sold; null if unknown.</param>
    public virtual void Init(bool? hasConsent, bool? doNotSell) =>
        Log.Info("Initialized HalcyraBase. No ads service seems to be implemented");

    public virtual void UpdateConsent(bool isConsent) { }

    /// <summary>Sets whether the player's data must not be sold.</summary>
    public virtual void UpdateDoNotSell(bool doNotSell) { }

    public virtual bool ShowBannerAd(string placementName) => false;

    public virtual void HideBannerAd() { }

    public virtual bool ShowInterstitialAd(string placementName) => false;

    public virtual bool ShowRewardedAd(string placementName) => false;

    public virtual void LoadInterstitialAd() { }

    public virtual void LoadRewardedAd() { }

    public virtual bool IsBannerAdAvailable(string placementName) => false;

    public virtual bool IsInterstitialAdAvailable(string placementName) => false;

    public virtual bool IsRewardedAdAvailable(string placementName) => false;

    [Unused]
    public virtual bool IsUserConsentSet() => false;

    protected override void OnCreated() => Object.StaysAcrossScenes = true;
}
