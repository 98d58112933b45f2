namespace EmberwickGames.Ads;

/// <summary>Common members of all ad types.</summary>
public interface IAdUnit
{
    /// <summary>Raised when a shown ad has earned revenue.</summary>
    event Action<MediationAdInfo>? OnImpressionRevenue;

    event Action? OnGoingToShow;

    event Action? OnCompleted;

    /// <summary>Time (UTC) at which the last ad was closed, or the default date if no ad was shown yet.</summary>
    DateTime LastShowTime { get; }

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

    Task<bool> Hide();
}

/// <summary>Ads that fill the screen.</summary>
public interface IBigAdUnit : IAdUnit
{
    event Action<AdHiddenPayload>? AdHidden;

    event Action? AdLoaded;

    /// <summary>
    /// Shows an ad and completes when it has been closed. Returns false if the ad was closed early or no ad was shown.
    /// If an ad was shown, <see cref="AdHidden"/> is raised before the task completes.
    /// </summary>
    Task<bool> ShowAsync(AdUnitContext context);
}

public interface IInterstitialAd : IBigAdUnit;

public interface IRewardedAd : IBigAdUnit
{
    /// <summary>Raised when a request for a rewarded ad has completed, with true if the reward was earned.</summary>
    event Action<bool>? OnCompletedWithResult;
}
