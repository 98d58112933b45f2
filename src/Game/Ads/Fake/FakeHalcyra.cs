/*
 * Serves the game's ad requests with the placeholders of FakeAdsController. Init chooses between
 * two modes: normally each request shows a placeholder directly and ads are always available, but
 * if AdBehavior is 2, a FakeAdPoolProvider decides on availability and shows full-screen ads. Init
 * also forwards the controller's close callbacks to the events of this service. Banners bypass the
 * pool in both modes.
 */
namespace OrreryGames.Halcyra;

/// <summary>
/// Ad service for testing, which shows placeholder ads. Depending on the settings, it also simulates an ad pool.
/// </summary>
public sealed class FakeHalcyra : HalcyraBase
{
    /// <summary>
    /// Null unless Init has chosen the pool mode.
    /// </summary>
    private FakeAdPoolProvider? _pool;
    private bool _useAdPool;

    private static FakeAdsController Controller => FakeAdsController.Instance;

    private AdsSettings _adsSettings => ConfigController.ConfigNullChecker(ref field);

    private AdUnitsSettings _adUnitsSettings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>
    /// The consent values have no influence on the placeholder ads.
    /// </summary>
    public override void Init(bool? hasConsent, bool? doNotSell)
    {
        _useAdPool = _adsSettings.AdBehavior == 2;
        // Kept in a local, so that subscribing and unsubscribing act on the same controller, even
        // if the latter happens much later.
        var ads = Controller;
        Subscribe(
            HandleFullScreenAdClosed,
            on => ads.OnInterstitialClosed += on,
            off => ads.OnInterstitialClosed -= off
        );
        Subscribe(
            HandleRewardedAdClosed,
            on => ads.OnRewardedVideoClosed += on,
            off => ads.OnRewardedVideoClosed -= off
        );
        if (_useAdPool)
        {
            Log.Info("[FakeHalcyra][AdPool] Initializing fake pool for editor testing");
            _pool = new(this, _adUnitsSettings, _adsSettings);
            _pool.Initialize();
        }
    }

    public override bool ShowBannerAd(string placementName)
    {
        Controller.ShowBannerAd();
        return true;
    }

    public override void HideBannerAd() => Controller.HideBannerAd();

    public override bool IsBannerAdAvailable(string placementName) => true;

    public override bool ShowInterstitialAd(string placementName)
    {
        if (_useAdPool)
        {
            // The comparison with true turns a missing pool into false, the same result as for a
            // pool without units.
            return _pool?.ShowInterstitial(placementName) == true;
        }

        Controller.ShowInterstitial();
        return true;
    }

    public override bool ShowRewardedAd(string placementName)
    {
        if (_useAdPool)
        {
            return _pool?.ShowRewarded(placementName) == true;
        }

        Controller.ShowRewardedVideo();
        return true;
    }

    /// <summary>
    /// Without the pool, a placeholder can always be shown. With it, at least one interstitial ad
    /// unit must be configured.
    /// </summary>
    public override bool IsInterstitialAdAvailable(string placementName) =>
        !_useAdPool || _pool?.IsInterstitialReady() == true;

    public override bool IsRewardedAdAvailable(string placementName) => !_useAdPool || _pool?.IsRewardedReady() == true;

    protected override void OnDestroyed() => Halcyra.Reset();

    private void HandleFullScreenAdClosed() => InterstitialAdClosedEvent?.Invoke();

    private void HandleRewardedAdClosed(bool watched) => RewardedAdClosedEvent?.Invoke(watched);
}
