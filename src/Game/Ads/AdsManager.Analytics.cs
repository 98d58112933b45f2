/*
 * Turns the ad module's callbacks into analytics events, saved revenue totals and user properties.
 * SubscribeToAdModuleEvents connects the handlers, which keep the latest ad info for each ad type.
 * The started and ended events are built later from that info plus the current level, and they are
 * skipped if no info is stored for the type. For this reason, a handler must store its info before
 * it sends anything. Revenue takes a separate path: each payment callback updates the totals and
 * sends an impression event, whether or not the ad has been closed.
 */
namespace Lexora.Services;

/// <content>Analytics about ads and their revenue.</content>
public sealed partial class AdsManager
{
    private const double Nano = 1e9;
    private const int MaxErrorMessageLength = 100;

    /// <summary>
    /// The handlers below replace this info but don't clear it, so after an ad is closed it still
    /// describes that ad until the next one is about to show.
    /// </summary>
    private HalcyraAdInfo? _interstitialAdInfo;
    private HalcyraAdInfo? _rewardedAdInfo;
    private HalcyraAdInfo? _bannerAdInfo;
    /// <summary>
    /// Null until the first send, so the first call reports the state even if it is false.
    /// </summary>
    private bool? sentActiveNoAds;
    /// <summary>
    /// Needed because null is also a valid balance. Without this flag, a first balance of null
    /// would equal the initial value of sentNoAdsBalance and would not be sent.
    /// </summary>
    private bool isNoAdsBalanceSent;
    private string? sentNoAdsBalance;

    [Unused]
    public HalcyraAdInfo? GetInterstitialAdInfo() => _interstitialAdInfo;

    [Unused]
    public HalcyraAdInfo? GetRewardedAdInfo() => _rewardedAdInfo;

    [Unused]
    public HalcyraAdInfo? GetBannerAdInfo() => _bannerAdInfo;

    /// <summary>
    /// Null means that no info has been stored for this type. The callers that build events take it
    /// as the signal to send none.
    /// </summary>
    public HalcyraAdInfo? GetAdInfo(AdType type) =>
        type switch
        {
            AdType.Banner => _bannerAdInfo,
            AdType.Interstitial => _interstitialAdInfo,
            AdType.Rewarded => _rewardedAdInfo,
            _ => null,
        };

    /// <summary>
    /// Sends the player's ad-free time to analytics if it has changed: whether purchased ad-free time is active, and
    /// how much time is left.
    /// </summary>
    public static void SendNoAdsBalanceUserProperty()
    {
        var ads = Instance;
        var isActive = AdGraceAnalytics.IsActiveNoAdsPurchase();
        if (ads.sentActiveNoAds != isActive)
        {
            ads.sentActiveNoAds = isActive;
            Numbers.SendUserProperty(UserPropertyKeys.ACTIVE_NOADS_PURCHASE, isActive);
        }

        var secondsLeft = NoAdsManager.SavedTimeLeft.TotalSeconds;
        // Rounds up, so that a remainder of 0.2 seconds is sent as "1" and not as "0". When no
        // time is left, the balance is null instead of "0".
        var balance = secondsLeft > 0 ? $"{Math.Ceiling(secondsLeft)}" : null;
        if (!ads.isNoAdsBalanceSent || ads.sentNoAdsBalance != balance)
        {
            ads.isNoAdsBalanceSent = true;
            ads.sentNoAdsBalance = balance;
            Numbers.SendUserProperty(UserPropertyKeys.NO_ADS_BALANCE, balance);
            Log.Info($"[AdsManager] User property set. no_ads_balance={balance ?? "null"}");
        }
    }

    /// <summary>
    /// Returns the parameters that an ad module with its own analytics adds to its events about a full-screen ad.
    /// </summary>
    public EventParameters BuildContextParams(string placement, bool cdAppUsed)
    {
        // TryStartShow calls this before it requests the ad, so the values describe the game at
        // that moment. The level can be null, in which case its ids are sent as empty text. A
        // retry after a failed display passes no context at all.
        var (gameType, level) = CurrentLevel();
        var parameters = new EventParameters
        {
            { "ad_placement", placement },
            { "level_id", $"{level?.levelId}" },
            { "level_start_id", level?.guid ?? "" },
            { "level", GetAnalyticsLevel(placement) },
            {
                "level_type",
                gameType == GameType.SeasonEvent ? LevelType.SeasonEvent.ToAnalyticsString() : level?.type ?? ""
            },
            { "cd_app_used", cdAppUsed },
            { "free_memory", FreeMemoryTracker.FreeMemory },
        };
        Numbers.Enrich("ad_context", parameters);
        return parameters;
    }

    /// <summary>
    /// Returns the level number to report for an ad. This is the player's main-game level, minus 1 for an ad after a
    /// won main-game level or daily challenge. After a main-game level, the player's level has already increased.
    /// </summary>
    public static int GetAnalyticsLevel(string placement)
    {
        var isWon = placement is LEVEL_COMPLETED_INT_AD_PLACEMENT or LEVEL_COMPLETED_DC_INT_AD_PLACEMENT;
        var isPreviousLevel = isWon && GameManager.Instance.CurrentGameType != GameType.SeasonEvent;
        // If the current index is 12, a won main-game level reports 11. The same placement in a
        // season event reports 12, and so does a placement that doesn't follow a win.
        return LevelManager.CurrentLevelIndex(GameType.MainGame) - (isPreviousLevel ? 1 : 0);
    }

    /// <summary>
    /// The daily challenge placement decides the type on its own, whatever level is current,
    /// because such an ad unlocks a past challenge. Other placements, including the empty one used
    /// for a failure without ad info, take the type from the current level.
    /// </summary>
    public static string GetLevelType(string placement)
    {
        var (gameType, level) = CurrentLevel();
        var type =
            placement == DAILY_CHALLENGE_REWARDED_AD_PLACEMENT
                ? LevelType.DailyChallenge
                : LevelManager.Instance.GetAnalyticsLevelType(level?.type, gameType);
        return type.ToAnalyticsString();
    }

    private static (GameType GameType, Level? Level) CurrentLevel()
    {
        // The game type is read once and also used for the lookup, so that both returned values
        // belong to the same game.
        var gameType = GameManager.Instance.CurrentGameType;
        return (gameType, LevelManager.Instance.GetCurrentLevel(gameType));
    }

    private void SubscribeToAdModuleEvents()
    {
        Log.Info("[AdsManager] SubscribeToAdModuleEvents — subscribing to AdModule events");
        // The local variable makes each handler get removed from the same module that it was added
        // to, even if AdModule changes later. The module must exist before this method is called,
        // because the "!" checks nothing at run time.
        var module = AdModule!;
        Subscribe(
            OnRewardedAdLoaded,
            on => module.RewardedAdLoadedEvent += on,
            off => module.RewardedAdLoadedEvent -= off
        );
        Subscribe(
            OnInterstitialAdLoaded,
            on => module.InterstitialAdLoadedEvent += on,
            off => module.InterstitialAdLoadedEvent -= off
        );
        Subscribe(OnBannerAdLoaded, on => module.BannerAdLoadedEvent += on, off => module.BannerAdLoadedEvent -= off);
        Subscribe(
            OnInterstitialDisplayed,
            on => module.InterstitialAdDisplayedEvent += on,
            off => module.InterstitialAdDisplayedEvent -= off
        );
        Subscribe(
            OnRewardedDisplayed,
            on => module.RewardedAdDisplayedEvent += on,
            off => module.RewardedAdDisplayedEvent -= off
        );
        Subscribe(
            OnInterstitialGoingToShow,
            on => module.InterstitialGoingToShowEvent += on,
            off => module.InterstitialGoingToShowEvent -= off
        );
        Subscribe(
            OnRewardedGoingToShow,
            on => module.RewardedGoingToShowEvent += on,
            off => module.RewardedGoingToShowEvent -= off
        );
        Subscribe(
            OnInterstitialFailed,
            on => module.InterstitialAdFailedToDisplayEvent += on,
            off => module.InterstitialAdFailedToDisplayEvent -= off
        );
        Subscribe(
            OnRewardedFailed,
            on => module.RewardedAdFailedToDisplayEvent += on,
            off => module.RewardedAdFailedToDisplayEvent -= off
        );
        Subscribe(
            OnInterstitialReviewed,
            on => module.InterstitialAdReviewCreativeIdGeneratedEvent += on,
            off => module.InterstitialAdReviewCreativeIdGeneratedEvent -= off
        );
        Subscribe(
            OnRewardedReviewed,
            on => module.RewardedAdReviewCreativeIdGeneratedEvent += on,
            off => module.RewardedAdReviewCreativeIdGeneratedEvent -= off
        );
        Subscribe(OnAdRevenuePaid, on => module.AdRevenuePaidEvent += on, off => module.AdRevenuePaidEvent -= off);
    }

    /// <summary>
    /// The info can be null here, so it is only logged. The notification is what matters: it makes
    /// buttons that offer rewarded ads check the availability again. CompleteShow sends the same
    /// event after each show, so receiving it doesn't prove that a new ad has loaded.
    /// </summary>
    private void OnRewardedAdLoaded(HalcyraAdInfo? info)
    {
        Log.Info($"[AdsManager] OnRewardedAdLoaded fired — info null: {info == null} — notifying EventManager");
        EventManager.Instance.Notify(new RewardedAdLoadedEvent());
        Log.Info($"[AdsManager] Rewarded ad loaded: {info?.ToString() ?? "null"}");
    }

    private void OnInterstitialAdLoaded(HalcyraAdInfo info) => Log.Info($"[AdsManager] Interstitial ad loaded: {info}");

    /// <summary>
    /// Banners have no handler for being about to show, so their info is stored as soon as they
    /// load.
    /// </summary>
    private void OnBannerAdLoaded(HalcyraAdInfo info)
    {
        _bannerAdInfo = info;
        AnalyticsController.Instance.BannerWaterfall = info.WaterfallInfo;
        Log.Info($"[AdsManager] Banner ad loaded: {info}");
    }

    /// <summary>
    /// Replaces the info stored just before the show, without sending a second started event. The
    /// ended event then uses the info reported at display.
    /// </summary>
    private void OnInterstitialDisplayed(HalcyraAdInfo info) => _interstitialAdInfo = info;

    private void OnRewardedDisplayed(HalcyraAdInfo info) => _rewardedAdInfo = info;

    private void OnInterstitialGoingToShow(HalcyraAdInfo info)
    {
        // Store the info before sending, because the send reads it back through GetAdInfo. In the
        // reverse order, the event would describe the previous ad, or would be skipped for the
        // first one.
        _interstitialAdInfo = info;
        SendAdStartedAnalyticsEvent(AdType.Interstitial, info.Placement);
    }

    private void OnRewardedGoingToShow(HalcyraAdInfo info)
    {
        // The same order is needed here. CreatePendingReward also reads this info when the reward
        // becomes ready, which can be before the ad is closed.
        _rewardedAdInfo = info;
        SendAdStartedAnalyticsEvent(AdType.Rewarded, info.Placement);
    }

    /// <summary>
    /// OnFailedToDisplay reports the error and decides whether to retry. RequestShow calls it too
    /// if the request throws.
    /// </summary>
    private void OnInterstitialFailed(HalcyraErrorInfo error) => OnFailedToDisplay(AdType.Interstitial, error);

    private void OnRewardedFailed(HalcyraErrorInfo error) => OnFailedToDisplay(AdType.Rewarded, error);

    private void OnInterstitialReviewed(HalcyraAdInfo info) => CopyReviewId(_interstitialAdInfo, info);

    private void OnRewardedReviewed(HalcyraAdInfo info) => CopyReviewId(_rewardedAdInfo, info);

    /// <summary>
    /// The review id arrives in a callback of its own, so it is written into the stored object,
    /// from which the ended event is built later. If nothing is stored, the id is dropped.
    /// </summary>
    private static void CopyReviewId(HalcyraAdInfo? info, HalcyraAdInfo reviewed)
    {
        if (info != null)
        {
            info.AdReviewCreativeIdentifier = reviewed.AdReviewCreativeIdentifier;
            // The review id only fills a gap. A stored creative id of "c7" stays "c7", while a
            // null or empty one becomes the review id.
            info.CreativeIdentifier = info.CreativeIdentifier is { Length: > 0 } known
                ? known
                : reviewed.AdReviewCreativeIdentifier;
        }
    }

    /// <summary>
    /// The impression event gets the revenue as the module reports it, in dollars. Only the saved
    /// totals use billionths.
    /// </summary>
    private void OnAdRevenuePaid(HalcyraAdInfo info)
    {
        UpdateAdRevenue(info);
        AnalyticsHelpers.Send<AdImpressionAnalyticsEvent, AdImpressionEventData>(() =>
            new(info.Revenue, "USD", info.NetworkName, info.AdUnitIdentifier, info.AdFormat, info.Placement)
        );
    }

    private static void UpdateAdRevenue(HalcyraAdInfo info)
    {
        var type = info.GetAdType();
        // Revenue of 0.0123 dollars becomes 12,300,000. Whole numbers can be added up over many
        // tiny payments without collecting floating-point errors.
        var nanos = (long)Math.Round(info.Revenue * Nano);
        // Each case updates the saved total in billionths and the user property in dollars, so
        // keep the two units apart when adding a type.
        switch (type)
        {
            case AdType.Banner:
                SaveManager.BannerRevenue += nanos;
                Numbers.AddUserProperty(UserPropertyKeys.RevenueBannerTotal, info.Revenue);
                break;
            case AdType.Interstitial:
                SaveManager.InterstitialRevenue += nanos;
                Numbers.AddUserProperty(UserPropertyKeys.RevenueInterstitialTotal, info.Revenue);
                break;
            case AdType.Rewarded:
                SaveManager.RewardedRevenue += nanos;
                Numbers.AddUserProperty(UserPropertyKeys.RevenueRewardedTotal, info.Revenue);
                break;
        }

        // The invariant culture keeps the decimal point in the log the same in every system
        // language.
        Log.Info(
            string.Create(
                CultureInfo.InvariantCulture,
                $"[AdsManager] Total revenue: {SaveManager.TotalAdRevenue} nanos : {info.Revenue} : {type} : {info.AdFormat}"
            )
        );
        // Outside the switch on purpose of scope: the overall total also includes an ad whose type
        // has no case above.
        Numbers.AddUserProperty(UserPropertyKeys.AdRevenueTotal, info.Revenue);
    }

    private void SendAdStartedAnalyticsEvent(AdType type, string placement)
    {
        // The handlers above have just stored the info, so this check matters for a caller that
        // hasn't.
        if (GetAdInfo(type) is not { } info)
        {
            Log.Info($"[AdsManager] Skipping ad started event due to adInfo is null for {type}");
            return;
        }

        // The cooldown source was set by the last CanShowInterstitialAd check, which says nothing
        // about rewarded ads. They report false.
        var isBackendCooldown = type == AdType.Interstitial && InterstitialCdAppUsed;
        Log.Info($"[AdsManager] Sending ad started event for {type} with placement {placement}");
        Log.Info(
            $"[AdsManager] SendAdStartedAnalyticsEvent: cd_app_used={isBackendCooldown} (source={_lastInterCooldownSource}, adType={type})"
        );
        AnalyticsHelpers.Send<AdStartedAnalyticsEvent, AdStartedEventData>(() =>
            BuildShownEvent<AdStartedEventData>(type, placement, info) with
            {
                cdAppUsed = isBackendCooldown,
            }
        );
    }

    /// <summary>Reports the end of an ad.</summary>
    /// <param name="end">The event data, or null if the ad module reports the event itself.</param>
    private static void SendAdEndedAnalyticsEvent(AdType type, AdEndedEventData? end)
    {
        // Count has already increased the saved number of ads by now, so only the event is left
        // out.
        if (end == null)
        {
            Log.Info($"[AdsManager] Skipping ad ended event due to adInfo is null for {type}");
            return;
        }

        Log.Info(
            $"[AdsManager] Sending ad ended event for {type} with placement {end.adPlacement}, reason {end.reason}"
        );
        AnalyticsHelpers.Send<AdEndedAnalyticsEvent, AdEndedEventData>(() => end);
    }

    /// <returns>The event data, or null if the ad module reports the event itself.</returns>
    private AdEndedEventData? BuildEndedEvent(Show show, string reason) =>
        GetAdInfo(show.Type) is { } info ? BuildEndedEvent(show, reason, info) : null;

    /// <summary>
    /// Takes the info as a parameter because CreatePendingReward needs event data even if none is
    /// stored, and then passes an empty info. The duration runs from the creation of the Show, so
    /// it includes the wait for the ad and a failed first attempt. A start of 100.2 and an end of
    /// 130.9 give 31.
    /// </summary>
    private static AdEndedEventData BuildEndedEvent(Show show, string reason, HalcyraAdInfo info) =>
        BuildShownEvent<AdEndedEventData>(show.Type, show.Placement, info) with
        {
            adDuration = (long)Math.Round(Clock.Real - show.Start),
            reason = reason,
            adReviewCreativeId = info.AdReviewCreativeIdentifier,
        };

    /// <summary>
    /// Called for each failed attempt, so a request that fails, is retried and fails again sends
    /// two events. An error from a thrown request has only a code and a message, so the fields
    /// taken from the ad info fall back to empty text or 0.
    /// </summary>
    private void SendAdFailedAnalyticsEvent(AdType type, HalcyraErrorInfo error)
    {
        // Do this before the message is truncated, which could cut the path of the home folder.
        var message = Files.HideHomeFolder(error.Message);
        // The message is cut to 100 characters. Math.Min keeps the range valid for shorter ones: a
        // message of 40 characters is sent whole, where a fixed end of 100 would throw.
        AnalyticsHelpers.Send<AdStartFailedAnalyticsEvent, AdStartFailedEventData>(() =>
            new()
            {
                adType = type,
                isInterstitial = error.AdInfo?.GetAdType() == AdType.Interstitial,
                adUnitId = error.AdInfo?.AdUnitIdentifier ?? "",
                adCooldown = GetCooldownSecondsLeft(),
                errorCode = error.Code,
                errorMessage = message[..Math.Min(MaxErrorMessageLength, message.Length)],
                mediatedNetworkErrorCode = $"{error.MediatedNetworkErrorCode}",
                adLoadFailureInfo = error.AdLoadFailureInfo,
                adWaterfallInfo = error.WaterfallInfo?.TestName,
                waterfallLatency = error.WaterfallInfo?.LatencyMillis ?? 0,
                timeFromSessionStart = (int)Clock.Real,
                adPlacement = error.AdInfo?.Placement ?? "",
                retryCount = error.AdInfo?.RetryAttempts ?? 0,
                readyCount = error.AdInfo?.ReadyAdUnitsCount ?? 0,
                waterfallAdUnit = GetWaterfallAdUnitId(error.AdInfo),
                levelType = GetLevelType(error.AdInfo?.Placement ?? ""),
            }
        );
    }

    /// <summary>
    /// Fills the fields that the started and ended events share. The callers add their own fields
    /// using "with". The placement comes from the caller and not from the info, so that it is the
    /// one the ad was requested for.
    /// </summary>
    private static T BuildShownEvent<T>(AdType type, string placement, HalcyraAdInfo info)
        where T : ShownAdEventData, new()
    {
        var level = CurrentLevel().Level;
        // The level and the waterfall info can both be missing. Their texts then become empty and
        // the total latency 0.
        return new T()
        {
            adType = type,
            isInterstitial = info.GetAdType() == AdType.Interstitial,
            adUnitId = info.AdUnitIdentifier,
            adPlacement = placement,
            levelId = $"{level?.levelId}",
            levelStartId = level?.guid ?? "",
            level = GetAnalyticsLevel(placement),
            levelType = GetLevelType(placement),
            gridSize = level?.GetSize() ?? "",
            waterfallMediatedNetwork = info.NetworkName,
            waterfallName = info.WaterfallInfo?.Name ?? "",
            waterfallTestName = info.WaterfallInfo?.TestName ?? "",
            waterfallAdUnit = GetWaterfallAdUnitId(info),
            waterfallTotalLatency = (int)(info.WaterfallInfo?.LatencyMillis ?? 0),
            waterfallLatency = (int)info.LatencyMillis,
            adCreativeId = info.CreativeIdentifier,
            adValue = (float)info.Revenue,
            dspName = info.DspName,
            retryCount = info.RetryAttempts,
            readyCount = info.ReadyAdUnitsCount,
        };
    }

    /// <summary>
    /// An empty waterfall unit counts as missing, just like null. With the ad unit "a1", a
    /// waterfall unit of "w1" gives "w1" and an empty one gives "a1". Without any info, the result
    /// is empty text.
    /// </summary>
    private static string GetWaterfallAdUnitId(HalcyraAdInfo? info) =>
        info?.WaterfallAdUnitId is { Length: > 0 } unit ? unit : info?.AdUnitIdentifier ?? "";
}
