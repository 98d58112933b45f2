/*
 * Loads, shows and reloads one interstitial, one rewarded and one banner ad unit. FullscreenLoader
 * holds the cycle shared by the first two: Load requests an ad, OnLoaded remembers it and starts
 * an expiry check, Show displays it, and closing, a display failure or expiry leads back to Load.
 * Failed loads are repeated after a delay that doubles up to a limit. Banner follows the same
 * retry scheme, but recreates its ad unit instead of loading it again. The first request of each
 * loader goes through a pre-bid, and later ones go straight to the ad network.
 */
using Lexora.Mediation;

namespace OrreryGames.Halcyra;

/// <content>Ad loaders that use a single ad unit for each format.</content>
public sealed partial class AppLovinHalcyra
{
    /// <summary>Returns the seconds to wait after a number of consecutive failed loads.</summary>
    private static double RetryDelay(int attempts) => 1 << Math.Min(6, attempts);

    /// <summary>Keeps a full-screen ad loaded and shows it.</summary>
    private abstract class FullscreenLoader
    {
        /// <summary>Seconds between two checks whether the loaded ad has expired.</summary>
        private const double ExpiryCheckInterval = 60;

        private readonly AppLovinHalcyra parent;
        private readonly IFullscreenAds ads;
        private readonly string adUnitId;
        private readonly FullscreenAdEvents events;
        /// <summary>
        /// Info of the most recent load, from which Show builds its report; null until the first ad
        /// has loaded.
        /// </summary>
        private HalcyraAdInfo? _lastLoadedInfo;
        private Routine? expiryCheck;
        private int retryAttempt;
        /// <summary>
        /// Set when the reward arrives and read when the ad is hidden, so the reward has to arrive
        /// before the ad closes to be reported.
        /// </summary>
        private bool hasReward;

        protected FullscreenLoader(AppLovinHalcyra parent, IFullscreenAds ads, string adUnitId, bool isRewarded)
        {
            this.parent = parent;
            this.ads = ads;
            this.adUnitId = adUnitId;
            events = new(parent, isRewarded);
            // These handlers are not filtered by ad unit and are not removed, so a second loader
            // for the same format would handle each event twice.
            ads.Loaded += OnLoaded;
            ads.LoadFailed += (_, _) =>
            {
                // Raised before RetryLoad computes the delay, so the first failure waits 2
                // seconds, the second 4, and the sixth and later ones 64.
                retryAttempt++;
                RetryLoad().Forget();
            };
            // Adds one for the ad on screen to the units that are still ready: with one other ad
            // loaded, 2 is reported.
            ads.Displayed += (id, info) =>
                events.Displayed(Describe(id, info, Math.Max(1, parent.GetTotalReadyAdUnitsCount() + 1)));
            ads.DisplayFailed += OnDisplayFailed;
            ads.RewardReceived += (_, _, _) => hasReward = true;
            ads.Clicked += (_, _) => events.Clicked();
            ads.ReviewCreativeIdGenerated += OnReviewCreativeId;
            ads.Hidden += (_, _) =>
            {
                events.Closed(hasReward);
                Load();
            };
        }

        public bool IsReady => ads.IsReady(adUnitId);

        protected bool IsFirstRequest { get; private set; } = true;

        protected abstract string FallbackFormat { get; }

        protected abstract PreBidRequest PreBidRequest { get; }

        public void Load()
        {
            if (IsFirstRequest)
            {
                // Cleared before the pre-bid is sent, so another call that comes in while the
                // response is pending doesn't start a second pre-bid.
                IsFirstRequest = false;
                var name = GetType().Name;
                Log.Info($"[AppLovinHalcyra] {name} Ad Request Loaded{PreBidRequest.SlotId}");
                LoadWithPreBid(
                    PreBidRequest,
                    error =>
                        Log.Info(
                            $"[AppLovinHalcyra] {name} Ad Request {(error == null ? "Success" : $"Failed{error}")}"
                        ),
                    (key, response) => ads.SetLocalExtraParameter(adUnitId, key, response),
                    () => ads.Load(adUnitId)
                );
            }
            else if (!IsReady)
            {
                ads.Load(adUnitId);
            }
        }

        /// <summary>Shows the loaded ad.</summary>
        /// <returns>False if no ad is loaded.</returns>
        public bool Show(string placement)
        {
            if (!IsReady)
            {
                return false;
            }

            // Works on a copy, because the values set below belong to this one show and must not
            // end up in the info kept from loading. The fallback covers a ready ad for which no
            // loaded event has been received.
            var info = _lastLoadedInfo?.Clone()
                ?? new()
                {
                    AdUnitIdentifier = adUnitId,
                    AdFormat = FallbackFormat,
                    WaterfallInfo = new("", "", 0),
                };
            info.Placement = placement;
            info.WaterfallAdUnitId = adUnitId;
            info.RetryAttempts = retryAttempt;
            info.ReadyAdUnitsCount = Math.Max(1, parent.GetTotalReadyAdUnitsCount());
            events.GoingToShow(info);
            // Reset before the ad is shown; otherwise a reward from an earlier ad would be
            // reported for this one.
            hasReward = false;
            // Without this, the check could find that the ad is no longer ready while it is being
            // shown, and load another one too early.
            expiryCheck?.Stop();
            ads.Show(adUnitId, placement);
            return true;
        }

        private async Task RetryLoad()
        {
            // The delay is tied to the parent's destruction, so a pending retry doesn't outlive
            // it.
            await Frame.DelayUntilPlayerActive(RetryDelay(retryAttempt), parent.Destruction);
            Load();
        }

        private HalcyraAdInfo Describe(string id, MediationAdInfo info, int ready)
        {
            var described = info.GetHalcyraAdInfo();
            described.WaterfallAdUnitId = id;
            described.RetryAttempts = retryAttempt;
            described.ReadyAdUnitsCount = ready;
            return described;
        }

        private void OnLoaded(string id, MediationAdInfo info)
        {
            retryAttempt = 0;
            events.Loaded(_lastLoadedInfo = info.GetHalcyraAdInfo());
            // Stops the previous check first, so that only one runs for each loader.
            expiryCheck?.Stop();
            expiryCheck = parent.Run(ReloadWhenExpired);
        }

        /// <summary>Waits until the loaded ad has expired, and loads another one.</summary>
        private async Task ReloadWhenExpired(CancellationToken token)
        {
            // An ad can stay unnoticed for up to about 60 seconds after it has expired, since
            // readiness is checked only between delays.
            while (IsReady)
            {
                await Frame.DelayUntilPlayerActive(ExpiryCheckInterval, token);
            }

            // Let buttons that offer rewarded ads check the availability again.
            EventManager.Instance.Notify(new RewardedAdLoadedEvent());
            Load();
        }

        private void OnDisplayFailed(string id, MediationErrorInfo error, MediationAdInfo info)
        {
            var failure = error.GetHalcyraErrorInfo(info);
            failure.AdInfo = Describe(id, info, parent.GetTotalReadyAdUnitsCount());
            events.FailedToDisplay(failure);
            // Loads at once, without the retry delay, which is used only for failed loads.
            Load();
        }

        private void OnReviewCreativeId(string id, string creativeId, MediationAdInfo info)
        {
            if (info.AdUnitIdentifier == id)
            {
                var reviewed = info.GetHalcyraAdInfo();
                reviewed.AdReviewCreativeIdentifier = creativeId;
                events.ReviewCreativeIdGenerated(reviewed);
            }
        }
    }

    private sealed class Interstitial(AppLovinHalcyra parent, string adUnitId)
        : FullscreenLoader(parent, Sdk.Interstitials, adUnitId, isRewarded: false)
    {
        protected override string FallbackFormat => "inter";

        protected override PreBidRequest PreBidRequest { get; } =
            new(PreBidFormat.Interstitial, parent.credentials.Amazon.InterstitialAdId, AdNetworkName);
    }

    private sealed class Rewarded(AppLovinHalcyra parent, string adUnitId)
        : FullscreenLoader(parent, Sdk.RewardedAds, adUnitId, isRewarded: true)
    {
        protected override string FallbackFormat => "rewarded";

        protected override PreBidRequest PreBidRequest { get; } =
            new(PreBidFormat.Video, parent.credentials.Amazon.RewardedAdId, AdNetworkName, 320, 480);
    }

    /// <summary>Keeps a banner loaded. The network refreshes it automatically.</summary>
    private sealed class Banner
    {
        private readonly AppLovinHalcyra parent;
        private readonly string bannerAdUnitId;
        private bool _isFirstRequest = true;
        private int retryAttempt;

        public Banner(AppLovinHalcyra parent, string bannerAdUnitId)
        {
            this.parent = parent;
            this.bannerAdUnitId = bannerAdUnitId;
            // Everything up to LoadBanner sets up the banner first, so that no event of the first
            // load is missed.
            Sdk.Banners.SetBackgroundColor(bannerAdUnitId, 0);
            Sdk.Banners.Loaded += (_, info) =>
            {
                retryAttempt = 0;
                IsLoaded = true;
                parent.BannerAdLoadedEvent?.Invoke(info.GetHalcyraAdInfo());
            };
            Sdk.Banners.LoadFailed += (_, _) => RetryBannerLoad().Forget();
            LoadBanner();
        }

        public bool IsLoaded { get; private set; }

        /// <summary>
        /// Returns false and remembers nothing if no banner is loaded, so the caller has to ask
        /// again later.
        /// </summary>
        public bool Show(string placement)
        {
            if (IsLoaded)
            {
                Sdk.Banners.SetPlacement(bannerAdUnitId, placement);
                Sdk.Banners.Show(bannerAdUnitId);
            }

            return IsLoaded;
        }

        public void Hide() => Sdk.Banners.Hide(bannerAdUnitId);

        private void LoadBanner()
        {
            // Keeps Show from using the banner until the next loaded event.
            IsLoaded = false;
            if (!_isFirstRequest)
            {
                // The ad unit already has a banner from the earlier attempt, which is removed
                // before another is created under the same id.
                Sdk.Banners.Destroy(bannerAdUnitId);
                CreateBanner();
                return;
            }

            _isFirstRequest = false;
            var slotId = parent.credentials.Amazon.BannerAdId;
            Log.Info($"[AppLovinHalcyra] Banner Ad Request:{slotId}");
            LoadWithPreBid(
                new(PreBidFormat.Banner, slotId, AdNetworkName, 320, 50),
                static error =>
                    Log.Info($"[AppLovinHalcyra] Banner Ad Request {(error == null ? "Success" : "Failed")}"),
                (key, response) => Sdk.Banners.SetLocalExtraParameter(bannerAdUnitId, key, response),
                CreateBanner
            );
        }

        private void CreateBanner() => Sdk.Banners.Create(bannerAdUnitId, BannerPosition.BottomCenter);

        private async Task RetryBannerLoad()
        {
            // Increments before computing the delay, so the waits are 2, 4, 8 seconds and so on up
            // to 64, until a loaded banner resets the counter.
            var delay = RetryDelay(++retryAttempt);
            Log.Info($"[AppLovinHalcyra] Banner ad load failed. Retrying in {delay}s (attempt {retryAttempt})");
            await Frame.DelayUntilPlayerActive(delay, parent.Destruction);
            LoadBanner();
        }
    }
}
