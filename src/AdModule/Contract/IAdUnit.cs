namespace EmberwickGames.Ads;

/// <summary>Common members of all ad types.</summary>
public interface IAdUnit
{
    /// <summary>Raised when a shown ad has earned revenue.</summary>
    event Action<MediationAdInfo>? OnImpressionRevenue;

    /// <summary>
    /// Raised when an ad is about to be shown. In loading strategy v3.0, interstitials and rewarded ads also raise this
    /// event for each other.
    /// </summary>
    event Action? OnGoingToShow;

    /// <summary>
    /// Raised when an interstitial was closed, or together with <see cref="IRewardedAd.OnCompletedWithResult"/>. Never
    /// raised for banners.
    /// </summary>
    event Action? OnCompleted;

    /// <summary>
    /// Time (UTC) at which the last ad was closed, also in earlier sessions. The default date if no ad was shown yet.
    /// </summary>
    DateTime LastShowTime { get; }

    /// <summary>
    /// Whether an ad can be shown. Banners are only loaded on request, so they are ready as soon as the ad network is.
    /// </summary>
    bool IsReady { get; }
}

/// <summary>The banner ad. If requests to show and hide it overlap, only the latest one counts.</summary>
public interface IBannerAd : IAdUnit
{
    bool IsShown { get; }

    /// <summary>
    /// Shows the banner and returns whether that succeeded. Returns false if a request to hide it arrives meanwhile.
    /// </summary>
    Task<bool> Show(AdUnitContext context);

    /// <summary>
    /// Hides the banner and returns whether that succeeded. Returns false if a request to show it arrives meanwhile.
    /// </summary>
    Task<bool> Hide();
}

/// <summary>Ads that fill the screen.</summary>
public interface IBigAdUnit : IAdUnit
{
    event Action<AdHiddenPayload>? AdHidden;

    /// <summary>
    /// Raised when a rewarded ad is available, possibly several times. In loading strategy v3.0, the interstitial ad
    /// unit also raises this event for rewarded ads. To be notified of loaded interstitials, use
    /// <see cref="IAdLoadEventsProvider"/>.
    /// </summary>
    event Action? AdLoaded;

    /// <summary>
    /// Shows an ad and completes when it has been closed. Returns false if a rewarded ad was closed early or no ad was
    /// shown. If an ad was shown, <see cref="AdHidden"/> is raised before the task completes.
    /// </summary>
    Task<bool> ShowAsync(AdUnitContext context);
}

public interface IInterstitialAd : IBigAdUnit;

public interface IRewardedAd : IBigAdUnit
{
    /// <summary>
    /// Raised when a request for a rewarded ad has completed, with true if the reward was earned. Also raised if no ad
    /// was available, but not if the ad network isn't initialized.
    /// </summary>
    event Action<bool>? OnCompletedWithResult;
}
