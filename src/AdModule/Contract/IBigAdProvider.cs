namespace EmberwickGames.Ads;

/// <summary>Access to the full-screen ads of all types.</summary>
public interface IBigAdProvider
{
    bool HasRewarded { get; }

    bool HasInterstitial { get; }

    /// <summary>
    /// For testing: ads fail instead of being shown. Only affects ad units that exist when this is set.
    /// </summary>
    bool IsTriggeringAdDisplayFailedInsteadOfAdShow { get; set; }

    Task<bool> ShowAdAsync(AdUnitType type, AdUnitContext context);

    void LogAllAdUnits();
}

/// <summary>Events of all full-screen ads.</summary>
public interface IBigAdEventsProvider
{
    event Action<AdUnitType, AdNotStartedInfo>? AdNotStarted;

    event Action<AdUnitType, AdHiddenPayload>? AdCompleted;

    event Action<AdUnitType, AdUnitContext>? AdShowing;

    event Action<AdUnitType, CustomErrorAdInfo>? AdNotLoaded;

    /// <summary>Raised after <see cref="AdStateChanged"/> if a rewarded ad is available.</summary>
    event Action<AdUnitType>? AdLoaded;

    /// <summary>
    /// Raised when the availability of rewarded ads may have changed, with true if one is available. Never raised for
    /// interstitials.
    /// </summary>
    event Action<AdUnitType, bool>? AdStateChanged;

    /// <summary>Raised to ask the active loading strategy how many ready ads can serve a request of a type.</summary>
    event Func<AdUnitType, int>? GetReadyAdsCountRequested;
}
