namespace EmberwickGames.Ads;

/// <summary>The advertising module: it loads, chooses and shows adverts by itself.</summary>
public interface IAdvertisementModule
{
    /// <summary>Adverts can be had from now on.</summary>
    event Action? Initialized;

    /// <summary>Ends in any case. Without <see cref="Initialized"/> the start has failed, and every wish is answered with no.</summary>
    Task Initialize(AdModuleSettings settings);

    void Dispose();
}

/// <summary>What the module offers. Wishes can come before it has started: they wait for it.</summary>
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

/// <summary>What is known of the last adverts, by kind and by ad unit.</summary>
public interface IAdInfoService
{
    AdInfo? Get(AdUnitType type);

    AdInfo? Get(AdUnitType type, string adUnitId);

    void Set(AdUnitType type, MediationAdInfo info);

    void Set(AdUnitType type, string adUnitId, MediationAdInfo info);

    void Reset(AdUnitType type);

    void Reset(AdUnitType type, string adUnitId);
}

/// <summary>Tells how the loads of one kind end.</summary>
public interface IAdLoadEventsProvider
{
    event Action<CustomAdInfo>? OnAdLoaded;

    event Action<AdRequestResult[]>? OnAdLoadFailed;
}

/// <summary>Tells the network of something that happened in the game.</summary>
public interface IAdSdkInGameEventsTracker
{
    void TrackEvent(string eventName, IReadOnlyDictionary<string, string> parameters);
}

/// <summary>The adverts shown in this run.</summary>
public interface IAdSessionAnalyticsCounters
{
    int InterstitialTotal { get; }

    int RewardedTotal { get; }

    int BannerTotal { get; }

    int BannerImpressionTotal { get; }

    int FullscreenTotal { get; }
}

/// <summary>From when on the backend allows the next interstitial; no value as long as it has said nothing.</summary>
public interface ICooldownSettings
{
    DateTime? NextInterAllowed { get; }

    DateTime? NextInterUpdatedAt { get; }
}

public interface ICooldownSettingsProvider
{
    ICooldownSettings Value { get; }
}

/// <summary>Is told of every purchase.</summary>
public interface IInAppPurchaseNotifier
{
    void NotifyPurchase(InAppPurchaseInfo? purchase);
}
