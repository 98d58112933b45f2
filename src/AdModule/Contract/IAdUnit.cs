namespace EmberwickGames.Ads;

/// <summary>Common members of all ad types.</summary>
public interface IAdUnit
{
    /// <summary>Raised when a shown ad has earned revenue.</summary>
    event Action<MediationAdInfo>? OnImpressionRevenue;

    event Action? OnGoingToShow;

    event Action? OnCompleted;

    /// <summary>When the last ad was closed, in UTC; the default date if there was none.</summary>
    DateTime LastShowTime { get; }

    bool IsReady { get; }
}

/// <summary>The banner. The latest request to show or hide it counts.</summary>
public interface IBannerAd : IAdUnit
{
    bool IsShown { get; }

    /// <summary>
    /// Returns whether the banner is visible in the end. A later request to hide it makes this false.
    /// </summary>
    Task<bool> Show(AdUnitContext context);

    Task<bool> Hide();
}

/// <summary>Ads that fill the screen.</summary>
public interface IBigAdUnit : IAdUnit
{
    event Action<AdHiddenPayload>? AdHidden;

    event Action? AdLoaded;

    /// <summary>
    /// Completes when the ad has been closed, or immediately if no ad can be shown. False means that the ad was closed
    /// early or that there was none. Only in the first case, <see cref="AdHidden"/> was raised before.
    /// </summary>
    Task<bool> ShowAsync(AdUnitContext context);
}

public interface IInterstitialAd : IBigAdUnit;

public interface IRewardedAd : IBigAdUnit
{
    /// <summary>Raised with whether the reward was earned.</summary>
    event Action<bool>? OnCompletedWithResult;
}
