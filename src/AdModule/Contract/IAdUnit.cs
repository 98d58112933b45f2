namespace EmberwickGames.Ads;

/// <summary>What all kinds of adverts have in common.</summary>
public interface IAdUnit
{
    /// <summary>An advert that was shown has paid.</summary>
    event Action<MediationAdInfo>? OnImpressionRevenue;

    event Action? OnGoingToShow;

    event Action? OnCompleted;

    /// <summary>When the last one went, in UTC; the zero date when there never was one.</summary>
    DateTime LastShowTime { get; }

    bool IsReady { get; }
}

/// <summary>The banner. The last wish counts, and is done as soon as it can be.</summary>
public interface IBannerAd : IAdUnit
{
    bool IsShown { get; }

    /// <summary>Whether the banner is there in the end; a later wish to hide it makes this false.</summary>
    Task<bool> Show(AdUnitContext context);

    Task<bool> Hide();
}

/// <summary>Adverts that fill the screen.</summary>
public interface IBigAdUnit : IAdUnit
{
    event Action<AdHiddenPayload>? AdHidden;

    event Action? AdLoaded;

    /// <summary>
    /// Ends when the advert is over, or at once when none can begin. False stands for both an advert that was closed early and none
    /// at all: only after the first has <see cref="AdHidden"/> come.
    /// </summary>
    Task<bool> ShowAsync(AdUnitContext context);
}

public interface IInterstitialAd : IBigAdUnit;

public interface IRewardedAd : IBigAdUnit
{
    /// <summary>Tells whether the reward was earned.</summary>
    event Action<bool>? OnCompletedWithResult;
}
