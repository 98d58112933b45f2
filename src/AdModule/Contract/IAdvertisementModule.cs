namespace EmberwickGames.Ads;

/// <summary>The ad module. Loads, selects and shows ads.</summary>
public interface IAdvertisementModule
{
    /// <summary>Raised when the initialization has succeeded and ads can be requested.</summary>
    event Action? Initialized;

    /// <summary>
    /// Initializes the module. The task always completes. If <see cref="Initialized"/> wasn't raised before, the
    /// initialization has failed and no ads will be shown.
    /// </summary>
    Task Initialize(AdModuleSettings settings);

    void Dispose();
}

/// <summary>
/// The services of the ad module. Ad requests made before the module is initialized wait for the initialization.
/// </summary>
public interface IAdvertisementModuleServicesProvider
{
    IAdInfoService AdInfoService { get; }

    IAdLoadEventsProvider BannerAdLoadEventsProvider { get; }

    IAdLoadEventsProvider InterstitialAdLoadEventsProvider { get; }

    IAdLoadEventsProvider RewardedAdLoadEventsProvider { get; }

    IBannerAd BannerAd { get; }

    IBigAdProvider BigAdProvider { get; }

    IBigAdEventsProvider BigAdEventsProvider { get; }

    IInterstitialAd InterstitialAd { get; }

    IRewardedAd RewardedAd { get; }

    ICooldownSettingsProvider CooldownSettingsProvider { get; }

    IInAppPurchaseNotifier InAppPurchaseNotifier { get; }

    IAdSessionAnalyticsCounters SessionAnalyticsCounters { get; }

    IAdSdkInGameEventsTracker AdSdkInGameEventsTracker { get; }
}

/// <summary>Information about the latest ads, by type and ad unit.</summary>
public interface IAdInfoService
{
    AdInfo? Get(AdUnitType type);

    AdInfo? Get(AdUnitType type, string adUnitId);

    void Set(AdUnitType type, MediationAdInfo info);

    void Set(AdUnitType type, string adUnitId, MediationAdInfo info);

    void Reset(AdUnitType type);

    void Reset(AdUnitType type, string adUnitId);
}

/// <summary>Reports the results of loading ads of one type.</summary>
public interface IAdLoadEventsProvider
{
    event Action<CustomAdInfo>? OnAdLoaded;

    /// <summary>Raised for each failed load. The array contains only its result.</summary>
    event Action<AdRequestResult[]>? OnAdLoadFailed;
}

/// <summary>Reports events in the game to the ad network.</summary>
public interface IAdSdkInGameEventsTracker
{
    void TrackEvent(string eventName, IReadOnlyDictionary<string, string> parameters);
}

/// <summary>
/// Numbers of ads shown in this session. An interstitial that replaces a rewarded ad counts as a rewarded ad.
/// </summary>
public interface IAdSessionAnalyticsCounters
{
    int InterstitialTotal { get; }

    int RewardedTotal { get; }

    /// <summary>Number of times the banner was shown.</summary>
    int BannerTotal { get; }

    /// <summary>Number of ads shown in the banner. A visible banner changes its ad regularly.</summary>
    int BannerImpressionTotal { get; }

    /// <summary>Number of interstitials and rewarded ads.</summary>
    int FullscreenTotal { get; }
}

/// <summary>
/// The time from which the backend allows the next interstitial, and the time at which it decided this, both in UTC.
/// Each is null if the backend hasn't sent a valid value.
/// </summary>
public interface ICooldownSettings
{
    DateTime? NextInterAllowed { get; }

    DateTime? NextInterUpdatedAt { get; }
}

public interface ICooldownSettingsProvider
{
    ICooldownSettings Value { get; }
}

/// <summary>
/// Reports in-app purchases to the ad backend. Call it for every purchase. Purchases are ignored unless the backend
/// controls how ads are loaded.
/// </summary>
public interface IInAppPurchaseNotifier
{
    void NotifyPurchase(InAppPurchaseInfo? purchase);
}
