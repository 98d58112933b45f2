namespace EmberwickGames.Ads;

/// <summary>All adverts that fill the screen, whatever their kind.</summary>
public interface IBigAdProvider
{
    bool HasRewarded { get; }

    bool HasInterstitial { get; }

    /// <summary>For tests: adverts fail instead of showing.</summary>
    bool IsTriggeringAdDisplayFailedInsteadOfAdShow { get; set; }

    Task<bool> ShowAdAsync(AdUnitType type, AdUnitContext context);

    void LogAllAdUnits();
}

/// <summary>Tells what happens to them.</summary>
public interface IBigAdEventsProvider
{
    event Action<AdUnitType, AdNotStartedInfo>? AdNotStarted;

    event Action<AdUnitType, AdHiddenPayload>? AdCompleted;

    event Action<AdUnitType, AdUnitContext>? AdShowing;

    event Action<AdUnitType, CustomErrorAdInfo>? AdNotLoaded;

    event Action<AdUnitType>? AdLoaded;

    /// <summary>Whether one can be had now.</summary>
    event Action<AdUnitType, bool>? AdStateChanged;

    /// <summary>Answered by who counts the adverts that are ready.</summary>
    event Func<AdUnitType, int>? GetReadyAdsCountRequested;
}
