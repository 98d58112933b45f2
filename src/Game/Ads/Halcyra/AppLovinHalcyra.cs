/*
 * Connects the game's ad interface to the mediation SDK. Init configures and starts the SDK,
 * OnSdkInitialized finishes the setup, and LoadAds creates the ad pool or the single loaders after
 * a short delay, plus a banner in both modes. Init chooses the mode once in _useAdPool, and the
 * availability, show and load methods for full-screen ads branch on it. Until LoadAds has run, the
 * loader fields are null: ads count as unavailable and showing them returns false.
 */
using Lexora.Mediation;
using OrreryGames.Halcyra.Pool;

namespace OrreryGames.Halcyra;

/// <summary>
/// Initializes the ad network and keeps ads loaded, either with one ad unit for each format or with a pool of many ad
/// units.
/// </summary>
public sealed partial class AppLovinHalcyra : HalcyraBase, IAdQualityInitCallback
{
    /// <summary>Name of the network for which pre-bids are requested.</summary>
    internal const string AdNetworkName = "MAX";

    /// <summary>
    /// Seconds of real time between the SDK's initialization and the first ad requests.
    /// </summary>
    private const double LoadDelay = 1;

    private Banner? banner;
    private Interstitial? interstitial;
    private Rewarded? rewarded;
    private AdPoolProvider? _adPoolProvider;
    private bool _useAdPool;
    /// <summary>
    /// Remembers a load request made before the loader exists. LoadAds reads it once the loader has
    /// been created; the field for rewarded ads works the same way.
    /// </summary>
    private bool loadInterstitialOnInitialization;
    private bool loadRewardedOnInitialization;

    internal static IMediationSdk Sdk => AdNetwork.Instance.Sdk;

    internal static IPreBidSdk PreBid => AdNetwork.Instance.PreBid;

    /// <summary>
    /// Falls back to an empty config if none is available, so readers don't need a null check. The
    /// result is kept after the first read.
    /// </summary>
    internal CredentialsConfigs credentials =>
        field ??= ConfigController.Instance.GetCredentialsConfig<CredentialsConfigs>() ?? new();

    private AdsSettings _adsSettings => ConfigController.ConfigNullChecker(ref field);

    private AdUnitsSettings _adUnitsSettings => ConfigController.ConfigNullChecker(ref field);

    private AdUnitCollection _adUnitCollection => ConfigController.ConfigNullChecker(ref field);

    public override void Init(bool? hasConsent, bool? doNotSell)
    {
        Log.Info("AppLovinHalcyra Init");
        loadInterstitialOnInitialization = loadRewardedOnInitialization = true;
        // Has to be set before Sdk.Initialize, because GetInitialAdUnits and OnSdkInitialized both
        // depend on it. Only the value 2 selects the pool.
        _useAdPool = _adsSettings.AdBehavior == 2;
        var userId = PlayerSave.Instance.UserId;
        AdNetwork.Instance.AdQuality.Initialize(credentials.IronSource.AppId, userId, AdQualityLogLevel.ERROR, this);
        Log.Info($"[AppLovinHalcyra] IronSourceAdQualityInitializer Initialized with AppId:  and UserId: {userId}");
        InitializeAmazon(credentials);

        // Null means that the player's choice is unknown; the SDK's own value is then left
        // untouched. The same applies to the consent below.
        if (doNotSell is { } isSaleRefused)
        {
            Sdk.DoNotSell = isSaleRefused;
        }

        Sdk.UserId = userId;
        Log.Info($"[AppLovinHalcyra] Initialized with UserId: {userId}");
        Sdk.SdkKey = credentials.Applovin.AppId;
        Log.Info("[AppLovinHalcyra] Initialized with AppId: ");
        if (hasConsent is { } isAllowed)
        {
            Sdk.HasUserConsent = isAllowed;
        }

        Sdk.IsMuted = true;
        Log.Info($"[AppLovinHalcyra] Initialized with HasUserConsent: {hasConsent} - doNotSell: {doNotSell}");
        // Passes the ad units as one comma-separated value, and does so before Initialize so that
        // the setting is in place when the SDK starts.
        if (_useAdPool && _adUnitsSettings.GetInterstitialAdUnits().Count > 0)
        {
            var withoutB2B = string.Join(",", _adUnitsSettings.GetAdUnitsWithoutB2B());
            Log.Info($"[AppLovinHalcyra][AdPool] Disable B2B for: {withoutB2B}");
            Sdk.SetExtraParameter("disable_b2b_ad_unit_ids", withoutB2B);
        }

        Sdk.Interstitials.RevenuePaid += SendRevenuePaidEvent;
        Sdk.RewardedAds.RevenuePaid += SendRevenuePaidEvent;
        Sdk.Banners.RevenuePaid += SendRevenuePaidEvent;
        // Subscribed before Initialize is called, so that the event can't be missed even if it is
        // raised right away.
        Sdk.Initialized += OnSdkInitialized;
        Sdk.Initialize(GetInitialAdUnits());
        Log.Info($"AppLovinHalcyra Initialized with RewardedAdId: {credentials.Applovin.RewardedAdId}");
        Log.Info($"AppLovinHalcyra Initialized with InterstitialAdId: {credentials.Applovin.InterstitialAdId}");
        Log.Info($"AppLovinHalcyra Initialized with BannerAdId: {credentials.Applovin.BannerAdId}");
        Log.Info($"AppLovinHalcyra Initialized with Google AdMob Id: {credentials.GoogleAdMob.AppId}");
    }

    public override void UpdateConsent(bool isConsent) => Sdk.HasUserConsent = isConsent;

    public override void UpdateDoNotSell(bool doNotSell) => Sdk.DoNotSell = doNotSell;

    public override bool IsUserConsentSet() => Sdk.IsUserConsentSet;

    /// <summary>
    /// The placement plays no part in the result. The comparison with true turns a missing loader
    /// or pool into false.
    /// </summary>
    public override bool IsInterstitialAdAvailable(string placementName) =>
        _useAdPool ? _adPoolProvider?.IsInterstitialReady() == true : interstitial?.IsReady == true;

    public override bool IsRewardedAdAvailable(string placementName) =>
        _useAdPool ? _adPoolProvider?.IsRewardedReady() == true : rewarded?.IsReady == true;

    public override bool IsBannerAdAvailable(string placementName) => banner?.IsLoaded == true;

    /// <summary>
    /// True means that an ad was handed over for showing, not that it has appeared; a display
    /// failure can still follow.
    /// </summary>
    public override bool ShowInterstitialAd(string placementName) =>
        _useAdPool
            ? _adPoolProvider?.ShowInterstitial(placementName, out _) == true
            : interstitial?.Show(placementName) == true;

    public override bool ShowRewardedAd(string placementName) =>
        _useAdPool
            ? _adPoolProvider?.ShowRewarded(placementName, out _) == true
            : rewarded?.Show(placementName) == true;

    public override bool ShowBannerAd(string placementName) => banner?.Show(placementName) == true;

    public override void HideBannerAd() => banner?.Hide();

    /// <summary>
    /// Does nothing in pool mode until LoadAds has created the pool. In the other mode, an early
    /// request is remembered and made up for once the loader exists.
    /// </summary>
    public override void LoadInterstitialAd()
    {
        if (_useAdPool)
        {
            _adPoolProvider?.RequestWarmupInterstitialLoads();
        }
        else if (interstitial == null)
        {
            loadInterstitialOnInitialization = true;
        }
        else
        {
            interstitial.Load();
        }
    }

    public override void LoadRewardedAd()
    {
        if (_useAdPool)
        {
            _adPoolProvider?.RequestWarmupRewardedLoads();
        }
        else if (rewarded == null)
        {
            loadRewardedOnInitialization = true;
        }
        else
        {
            rewarded.Load();
        }
    }

    /// <summary>Returns the number of ad units with a loaded ad.</summary>
    public int GetTotalReadyAdUnitsCount() =>
        _useAdPool && _adPoolProvider != null
            ? _adPoolProvider.GetTotalReadyAdUnitsCount()
            : Count(Sdk.Interstitials, credentials.Applovin.InterstitialAdId)
                + Count(Sdk.RewardedAds, credentials.Applovin.RewardedAdId);

    void IAdQualityInitCallback.AdQualitySdkInitSuccess() =>
        Log.Info("[AppLovinHalcyra] IronSourceAdQualityInitializer adQualitySdkInitSuccess");

    void IAdQualityInitCallback.AdQualitySdkInitFailed(AdQualityInitError error, string message) =>
        Log.Info($"[AppLovinHalcyra] IronSourceAdQualityInitializer adQualitySdkInitFailed: {error}, {message}");

    /// <summary>
    /// Only the pool is disposed explicitly. The single loaders stop their pending retries through
    /// the Destruction token of this object.
    /// </summary>
    protected override void OnDestroyed()
    {
        _adPoolProvider?.Dispose();
        Halcyra.Reset();
    }

    /// <summary>Requests a pre-bid, passes the response or error to the ad network, and loads the ad.</summary>
    /// <param name="received">Called with the error message, or null on success.</param>
    internal static void LoadWithPreBid(
        PreBidRequest request,
        Action<string?> received,
        Action<string, object> setParameter,
        Action load
    )
    {
        // Both outcomes end in PassOn, so a failed pre-bid never prevents the ad from loading; it
        // only passes the error in place of the response.
        PreBid.Request(
            request,
            response => PassOn(null, "amazon_ad_response", response),
            error => PassOn(error.Message, "amazon_ad_error", error)
        );

        void PassOn(string? error, string key, object response)
        {
            received(error);
            // Must come before load, because the parameter is meant for the request that load
            // sends.
            setParameter(key, response);
            load();
        }
    }

    /// <summary>
    /// Checks for an empty id first, so that the SDK isn't asked about a unit that isn't
    /// configured. Each unit adds at most 1, so the total without the pool is 0 to 2.
    /// </summary>
    private static int Count(IFullscreenAds ads, string adUnitId) =>
        adUnitId.Length > 0 && ads.IsReady(adUnitId) ? 1 : 0;

    private static void InitializeAmazon(CredentialsConfigs credentials)
    {
        PreBid.Initialize(credentials.Amazon.AppId);
        // Test mode and logging are both switched on only for test users.
        PreBid.IsTestModeEnabled = PreBid.IsLoggingEnabled = credentials.IsTestUser;
        PreBid.MraidPolicy = MraidPolicy.AutoDetect;
        Log.Info($"[AppLovinHalcyra] Amazon Initialized + {credentials.Amazon.AppId}");
    }

    private List<string> GetInitialAdUnits()
    {
        var applovin = credentials.Applovin;
        // Without the pool, exactly one ad unit per format is registered, and these are the ones
        // the single loaders use later.
        if (!_useAdPool)
        {
            return [applovin.RewardedAdId, applovin.InterstitialAdId, applovin.BannerAdId];
        }

        List<string> units =
        [
            .. _adUnitsSettings.GetRewardedAdUnits(),
            .. _adUnitsSettings.GetInterstitialAdUnits(),
            .. _adUnitsSettings.GetBannerAdUnits().Take(1),
        ];
        Log.Info($"[AppLovinHalcyra][AdPool] Selective init: {string.Join(",", units)}");
        return units;
    }

    private void OnSdkInitialized(MediationConfiguration configuration)
    {
        // Unsubscribes first, so that a repeated event can't create a second set of loaders with
        // duplicate handlers.
        Sdk.Initialized -= OnSdkInitialized;
        Sdk.IsCreativeDebuggerEnabled = credentials.IsTestUser;
        // Applies only in pool mode; otherwise the list is empty. It is done before LoadAds, so
        // that the setting is in place before the first load of these units.
        foreach (var unit in _useAdPool ? _adUnitsSettings.GetAdUnitsWithoutRetry() : [])
        {
            Log.Info($"[AppLovinHalcyra][AdPool] Disable auto_retries for : {unit}");
            Sdk.Interstitials.SetExtraParameter(unit, "disable_auto_retries", "true");
        }

        // Not awaited, so ServiceInitialized is raised while LoadAds is still in its delay.
        // Listeners that ask for an ad right away are told that none is available.
        LoadAds().Forget();
        ServiceInitialized?.Invoke();
    }

    private async Task LoadAds()
    {
        await Delay(LoadDelay, Time.Real);
        Log.Info("[AppLovinHalcyra] Loading ads after delay");
        var applovin = credentials.Applovin;
        var bannerId = applovin.BannerAdId;
        if (_useAdPool)
        {
            // Keeps an existing pool instead of replacing it, so its state isn't lost.
            _adPoolProvider ??= new(this, _adUnitCollection, _adUnitsSettings, _adsSettings);
            _adPoolProvider.Initialize();
            // The last banner unit of the pool settings is used if it isn't empty; if the list has
            // no entries, the id from the credentials remains.
            bannerId = _adUnitsSettings.GetBannerAdUnits().LastOrDefault() is { Length: > 0 } last ? last : bannerId;
        }
        else
        {
            interstitial = new(this, applovin.InterstitialAdId);
            rewarded = new(this, applovin.RewardedAdId);
            // The loader has to be assigned before this point, since events raised by loading may
            // lead back to methods that read the field.
            if (loadInterstitialOnInitialization)
            {
                interstitial.Load();
            }

            if (loadRewardedOnInitialization)
            {
                rewarded.Load();
            }
        }

        // The constructor starts loading by itself, so no separate load call is needed.
        banner = new(this, bannerId);
    }

    private void SendRevenuePaidEvent(string adUnitId, MediationAdInfo info)
    {
        // Ignores payments without an ad unit id in either place, so listeners receive only
        // revenue that belongs to a known unit.
        if (adUnitId.Length > 0 && info.AdUnitIdentifier.Length > 0)
        {
            AdRevenuePaidEvent?.Invoke(info.GetHalcyraAdInfo());
        }
    }
}
