/*
 * Keeps one ad service for the whole game and gives other code a fixed place to call it and to
 * subscribe to it. Init creates the service, links its events to the static ones here and starts
 * it; the show, hide, availability and consent methods then pass straight through. Before Init
 * they return false or do nothing, while requests for a first ad are remembered and carried out
 * when the service reports that it is initialized. Reset clears the state and the handlers, after
 * which Init can run again.
 */
namespace OrreryGames.Halcyra;

/// <summary>Static access to the ad service. Creates the service and forwards its events.</summary>
public static class Halcyra
{
    public static Action? InterstitialAdClosedEvent { get; set; }

    /// <inheritdoc cref="HalcyraBase.RewardedAdClosedEvent"/>
    public static Action<bool>? RewardedAdClosedEvent { get; set; }

    public static Action<HalcyraAdInfo>? BannerAdLoadedEvent { get; set; }

    public static Action<HalcyraAdInfo>? InterstitialAdLoadedEvent { get; set; }

    public static Action<HalcyraErrorInfo>? InterstitialAdFailedToDisplayEvent { get; set; }

    public static Action? InterstitialAdClickedEvent { get; set; }

    public static Action<HalcyraAdInfo>? RewardedAdLoadedEvent { get; set; }

    public static Action<HalcyraAdInfo>? InterstitialAdReviewCreativeIdGeneratedEvent { get; set; }

    public static Action<HalcyraAdInfo>? RewardedAdReviewCreativeIdGeneratedEvent { get; set; }

    public static Action<HalcyraErrorInfo>? RewardedAdFailedToDisplayEvent { get; set; }

    public static Action<HalcyraAdInfo>? RewardedAdDisplayedEvent { get; set; }

    public static Action<HalcyraAdInfo>? InterstitialAdDisplayedEvent { get; set; }

    public static Action? RewardedAdClickedEvent { get; set; }

    public static Action<HalcyraAdInfo>? AdRevenuePaidEvent { get; set; }

    public static Action? ServiceInitialized { get; set; }

    public static Action<HalcyraAdInfo>? InterstitialGoingToShowEvent { get; set; }

    public static Action<HalcyraAdInfo>? RewardedGoingToShowEvent { get; set; }

    /// <summary>
    /// Not null whenever isInit is true: Init assigns it before setting the flag, and Reset clears
    /// both. The null-forgiving operators below rely on this.
    /// </summary>
    public static HalcyraBase? adService { get; private set; }

    public static bool isInit { get; private set; }

    /// <summary>
    /// Turns true when the service raises ServiceInitialized, whereas isInit only says that Init
    /// has run. The methods below check isInit, so a call can reach a service that hasn't reported
    /// yet.
    /// </summary>
    public static bool isServiceInit { get; private set; }

    /// <summary>
    /// Set if the first interstitial was requested before Init finished; read once the service
    /// reports that it is initialized.
    /// </summary>
    public static bool loadFirstInterstitialOnInit { get; private set; }

    public static bool loadFirstRewardedOnInit { get; private set; }

    /// <summary>Creates and initializes the ad service. Does nothing after the first call.</summary>
    /// <param name="service">Replaces the default service, for testing.</param>
    public static void Init(bool? hasConsent, bool? doNotSell, HalcyraBase? service = null)
    {
        if (isInit)
        {
            return;
        }

        adService = service ?? new AppLovinHalcyra();
        // The service is a component, so it has to be attached to an object in the scene. This
        // needs a current stage, so Init can't be called before there is one.
        Stage.Current!.Root.Add(new SceneObject(nameof(Halcyra)) { adService });
        // Must come before the service's Init, or events raised during that call would be lost.
        ForwardEvents(adService);
        // The two privacy answers are passed on only as a pair. With hasConsent true and doNotSell
        // null, for example, the service receives null for both and treats them as unknown.
        var areBothKnown = hasConsent.HasValue && doNotSell.HasValue;
        adService.Init(areBothKnown ? hasConsent : null, areBothKnown ? doNotSell : null);
        // Set last, so handlers that run during the service's Init still find the methods of this
        // class inactive.
        isInit = true;
    }

    /// <summary>
    /// The result is false both before Init and when the service declines, so callers can't tell
    /// the two cases apart.
    /// </summary>
    public static bool ShowBannerAd(string placementName) => isInit && adService!.ShowBannerAd(placementName);

    public static bool ShowInterstitialAd(string placementName) =>
        isInit && adService!.ShowInterstitialAd(placementName);

    public static bool ShowRewardedAd(string placementName) => isInit && adService!.ShowRewardedAd(placementName);

    public static bool IsBannerAdAvailable(string placementName) =>
        isInit && adService!.IsBannerAdAvailable(placementName);

    public static bool IsInterstitialAdAvailable(string placementName) =>
        isInit && adService!.IsInterstitialAdAvailable(placementName);

    public static bool IsRewardedAdAvailable(string placementName) =>
        isInit && adService!.IsRewardedAdAvailable(placementName);

    [Unused]
    public static bool IsUserConsentSet() => isInit && adService!.IsUserConsentSet();

    public static void HideBannerAd()
    {
        if (isInit)
        {
            adService!.HideBannerAd();
        }
    }

    /// <summary>
    /// A change made before Init isn't stored; at that stage the value has to be given to Init
    /// itself.
    /// </summary>
    public static void UpdateConsent(bool isConsent)
    {
        if (isInit)
        {
            adService!.UpdateConsent(isConsent);
        }
    }

    public static void UpdateDoNotSell(bool doNotSell)
    {
        if (isInit)
        {
            adService!.UpdateDoNotSell(doNotSell);
        }
    }

    /// <summary>Loads the first ad, either now or as soon as the service is initialized.</summary>
    public static void LoadFirstRewardedAd()
    {
        // Before Init this only records the request, and OnServiceInitialized calls this method
        // again later. After Init the flag keeps its value, and the request goes directly to the
        // service, even if isServiceInit is still false.
        loadFirstRewardedOnInit |= !isInit;
        if (isInit)
        {
            adService!.LoadRewardedAd();
        }
    }

    /// <inheritdoc cref="LoadFirstRewardedAd"/>
    public static void LoadFirstInterstitialAd()
    {
        loadFirstInterstitialOnInit |= !isInit;
        if (isInit)
        {
            adService!.LoadInterstitialAd();
        }
    }

    /// <summary>Resets everything, including all event handlers, when the game ends.</summary>
    internal static void Reset()
    {
        adService = null;
        isInit = false;
        isServiceInit = false;
        loadFirstInterstitialOnInit = false;
        loadFirstRewardedOnInit = false;
        // Static delegates would otherwise keep their subscribers alive and call them in the next
        // run. Code that subscribed before a reset has to subscribe again, and a new event needs a
        // line here as well.
        InterstitialAdClosedEvent = null;
        InterstitialAdClickedEvent = null;
        RewardedAdClickedEvent = null;
        ServiceInitialized = null;
        InterstitialAdFailedToDisplayEvent = null;
        RewardedAdFailedToDisplayEvent = null;
        RewardedAdClosedEvent = null;
        BannerAdLoadedEvent = null;
        InterstitialAdLoadedEvent = null;
        RewardedAdLoadedEvent = null;
        AdRevenuePaidEvent = null;
        InterstitialAdDisplayedEvent = null;
        RewardedAdDisplayedEvent = null;
        InterstitialGoingToShowEvent = null;
        RewardedGoingToShowEvent = null;
        InterstitialAdReviewCreativeIdGeneratedEvent = null;
        RewardedAdReviewCreativeIdGeneratedEvent = null;
    }

    /// <summary>
    /// The lambdas look up the static property when the event fires instead of copying its value
    /// now. Handlers may therefore be added or removed after Init and still take effect.
    /// </summary>
    private static void ForwardEvents(HalcyraBase service)
    {
        service.InterstitialAdClosedEvent += static () => InterstitialAdClosedEvent?.Invoke();
        // The argument tells whether the reward was earned, not which type of ad was closed.
        service.RewardedAdClosedEvent += static isRewarded => RewardedAdClosedEvent?.Invoke(isRewarded);
        service.BannerAdLoadedEvent += static info => BannerAdLoadedEvent?.Invoke(info);
        service.InterstitialAdLoadedEvent += static info => InterstitialAdLoadedEvent?.Invoke(info);
        service.InterstitialAdFailedToDisplayEvent += static error => InterstitialAdFailedToDisplayEvent?.Invoke(error);
        service.InterstitialAdClickedEvent += static () => InterstitialAdClickedEvent?.Invoke();
        service.RewardedAdLoadedEvent += static info => RewardedAdLoadedEvent?.Invoke(info);
        service.InterstitialAdReviewCreativeIdGeneratedEvent += static info =>
            InterstitialAdReviewCreativeIdGeneratedEvent?.Invoke(info);
        service.RewardedAdReviewCreativeIdGeneratedEvent += static info =>
            RewardedAdReviewCreativeIdGeneratedEvent?.Invoke(info);
        service.RewardedAdFailedToDisplayEvent += static error => RewardedAdFailedToDisplayEvent?.Invoke(error);
        service.RewardedAdDisplayedEvent += static info => RewardedAdDisplayedEvent?.Invoke(info);
        service.InterstitialAdDisplayedEvent += static info => InterstitialAdDisplayedEvent?.Invoke(info);
        service.RewardedAdClickedEvent += static () => RewardedAdClickedEvent?.Invoke();
        service.AdRevenuePaidEvent += static info => AdRevenuePaidEvent?.Invoke(info);
        service.InterstitialGoingToShowEvent += static info => InterstitialGoingToShowEvent?.Invoke(info);
        service.RewardedGoingToShowEvent += static info => RewardedGoingToShowEvent?.Invoke(info);
        service.ServiceInitialized += OnServiceInitialized;
    }

    private static void OnServiceInitialized()
    {
        Log.Info("Halcyra service initialized");
        // Set before the handlers run, so that they already see the service as initialized.
        isServiceInit = true;
        ServiceInitialized?.Invoke();
        // The remembered requests come after the handlers, so a handler of ServiceInitialized can
        // subscribe to the loaded events in time. They reach the service only if isInit is already
        // true.
        if (loadFirstRewardedOnInit)
        {
            LoadFirstRewardedAd();
        }

        if (loadFirstInterstitialOnInit)
        {
            LoadFirstInterstitialAd();
        }
    }
}
