/*
 * Maps player actions, such as a play button press, a won level or a hint request, to an ad
 * placement and decides whether an ad may be shown for it. Interstitials after play buttons and
 * won levels go through ShowInterstitialFromLevel, which compares the level with a configured
 * first level before it asks CanShowInterstitialAd. Ad breaks and rewarded ads have no level check
 * here. Callers learn the outcome as an AdStatus through their callback. For banners,
 * BannerAdsManager decides when to call ShowBanner and HideBanner, and is told when the banner is
 * hidden.
 */
using System.Runtime.CompilerServices;

namespace Lexora.Services;

/// <summary>Shows ads for all placements in the game. Calls each callback exactly once.</summary>
public sealed partial class AdsManager : SceneSingleton<AdsManager>
{
    /// <summary>
    /// The _dc and _se variants are picked by PlayButtonClicked and LevelCompleted for
    /// GameType.DailyChallenge and GameType.SeasonEvent. Other game types use the name without a
    /// suffix.
    /// </summary>
    public const string PLAY_BUTTON_INT_AD_PLACEMENT = "play_button";
    public const string PLAY_BUTTON_DC_INT_AD_PLACEMENT = "play_button_dc";
    public const string PLAY_BUTTON_SE_INT_AD_PLACEMENT = "play_button_se";
    public const string RESTART_BUTTON_INT_AD_PLACEMENT = "restart_button";
    public const string LEVEL_COMPLETED_INT_AD_PLACEMENT = "level_completed";
    public const string LEVEL_COMPLETED_DC_INT_AD_PLACEMENT = "level_completed_dc";
    public const string LEVEL_COMPLETED_SE_INT_AD_PLACEMENT = "level_completed_se";
    public const string AD_BREAK_INT_AD_PLACEMENT = "ad_break";
    public const string BANNER_AD_PLACEMENT = "banner_ad";
    public const string HINT_REWARDED_AD_PLACEMENT = "hint";
    public const string OUT_OF_ENERGY_REWARDED_AD_PLACEMENT = "energy";
    public const string FREE_COINS_REWARDED_AD_PLACEMENT = "coins_in_shop";
    public const string POWERUP_REWARDED_AD_PLACEMENT = "powerup";
    public const string DOUBLE_COINS_REWARDED_AD_PLACEMENT = "coins_double_reward";
    public const string DAILY_CHALLENGE_REWARDED_AD_PLACEMENT = "level_started_dc";
    public const string EMOJI_LEVEL_REWARDED_AD_PLACEMENT = "emoji_level";

    /// <summary>Raised with the placement when the player has earned the reward of an ad.</summary>
    public event Action<string>? OnRewardedAdSucceeded;

    public bool IsHintRewardedAdAvailable => IsRewardedAdAvailable(HINT_REWARDED_AD_PLACEMENT);

    public bool IsOutOfEnergyRewardedAdAvailable => IsRewardedAdAvailable(OUT_OF_ENERGY_REWARDED_AD_PLACEMENT);

    public bool IsFreeCoinsRewardedAdAvailable => IsRewardedAdAvailable(FREE_COINS_REWARDED_AD_PLACEMENT);

    public bool IsDoubleCoinsRewardedAdAvailable => IsRewardedAdAvailable(DOUBLE_COINS_REWARDED_AD_PLACEMENT);

    public bool IsEmojiLevelRewardedAdAvailable => IsRewardedAdAvailable(EMOJI_LEVEL_REWARDED_AD_PLACEMENT);

    public bool IsDailyChallengeRewardedAdAvailable => IsRewardedAdAvailable(DAILY_CHALLENGE_REWARDED_AD_PLACEMENT);

    /// <summary>Height reserved for a banner in the current level, in canvas units.</summary>
    public static float BannerHeight => BannerAdsManager.Instance.ReservedHeightInLevel;

    /// <summary>
    /// Read from the service on each access, so a module that appears after this component was
    /// enabled is picked up. Null is treated as "no ad available" throughout.
    /// </summary>
    private static IAdModule? AdModule => AdService.Instance.AdModule;

    private AdsSettings AdsSettings => ConfigController.ConfigNullChecker(ref field);

    public void PlayButtonClicked(int level, Action<AdStatus> callback) =>
        PlayButtonClicked(level, GameType.MainGame, callback);

    /// <summary>
    /// The level is the calendar's own number and is compared with
    /// ShowInterAfterPlayButtonCalendar. That setting is 0 by default, which makes the callback
    /// receive Disabled at once.
    /// </summary>
    public void DailyChallengePlayButtonClicked(int calendarLevel, Action<AdStatus> callback) =>
        PlayButtonClicked(calendarLevel, GameType.DailyChallenge, callback);

    public void SeasonEventPlayButtonClicked(int seasonLevel, Action<AdStatus> callback) =>
        PlayButtonClicked(seasonLevel, GameType.SeasonEvent, callback);

    public void PlayButtonClicked(int level, GameType gameType, Action<AdStatus> callback)
    {
        // Threshold and placement are chosen together so that they can't get mixed up between game
        // types. With the default settings, main level 9 ends in NotRequired, while level 10 goes
        // on to CanShowInterstitialAd.
        var (firstLevel, placement) = gameType switch
        {
            GameType.DailyChallenge => (AdsSettings.ShowInterAfterPlayButtonCalendar, PLAY_BUTTON_DC_INT_AD_PLACEMENT),
            GameType.SeasonEvent => (AdsSettings.ShowInterAfterPlayButtonSeasonEvent, PLAY_BUTTON_SE_INT_AD_PLACEMENT),
            _ => (AdsSettings.ShowInterAfterPlayButton, PLAY_BUTTON_INT_AD_PLACEMENT),
        };
        ShowInterstitialFromLevel(firstLevel, level, gameType, placement, callback);
    }

    /// <summary>Shows an ad after a won level, if one is due.</summary>
    /// <param name="level">The player's level after the win.</param>
    /// <returns>Whether an ad is shown.</returns>
    public bool LevelCompleted(int level, GameType gameType, Action<AdStatus> callback)
    {
        // The level is the one after the win. With the default threshold of 3 for the main game,
        // winning level 2 is therefore the first win that can bring an ad. Daily challenges and
        // season events start at 1 by default.
        var (firstLevel, placement) = gameType switch
        {
            GameType.DailyChallenge => (
                AdsSettings.ShowInterAfterLevelCompleteCalendar,
                LEVEL_COMPLETED_DC_INT_AD_PLACEMENT
            ),
            GameType.SeasonEvent => (
                AdsSettings.ShowInterAfterLevelCompleteSeasonEvent,
                LEVEL_COMPLETED_SE_INT_AD_PLACEMENT
            ),
            _ => (AdsSettings.ShowInterAfterLevelComplete, LEVEL_COMPLETED_INT_AD_PLACEMENT),
        };
        // If a level or CanShowInterstitialAd check fails, the callback has already run when this
        // returns false. A caller that continues the game in the callback must not do so again
        // because of the result.
        return ShowInterstitialFromLevel(firstLevel, level, gameType, placement, callback);
    }

    /// <summary>Reports that no ad is shown, because restarting a level never shows one.</summary>
    public void RestartButtonClicked(Action<AdStatus> callback) => callback(AdStatus.Disabled);

    /// <summary>Whether an ad break may interrupt the level now.</summary>
    public bool CanShowAdBreak()
    {
        // The grace period blocks ad breaks even if an interstitial is loaded and otherwise
        // allowed.
        if (AdGracePeriodManager.Instance.IsAdBreakGraceActive())
        {
            return false;
        }

        // Comparing with true turns the null of an absent module into false.
        var isAvailable = AdModule?.IsInterstitialAdAvailable(AD_BREAK_INT_AD_PLACEMENT) == true;
        return CanShowInterstitialAd() && isAvailable;
    }

    /// <summary>
    /// Doesn't repeat the check of CanShowAdBreak. AdBreakManager makes that check before its
    /// announcement, and calls this when the announcement time is over.
    /// </summary>
    public void ShowAdBreak(Action<AdStatus> callback) => ShowInterstitialAd(AD_BREAK_INT_AD_PLACEMENT, callback);

    public void HintButtonClicked(Action<AdStatus> callback) => ShowRewardedAd(HINT_REWARDED_AD_PLACEMENT, callback);

    public void OutOfEnergyButtonClicked(Action<AdStatus> callback) =>
        ShowRewardedAd(OUT_OF_ENERGY_REWARDED_AD_PLACEMENT, callback);

    public void FreeCoinsButtonClicked(Action<AdStatus> callback) =>
        ShowRewardedAd(FREE_COINS_REWARDED_AD_PLACEMENT, callback);

    [Unused]
    public void PowerUpButtonClicked(Action<AdStatus> callback) =>
        ShowRewardedAd(POWERUP_REWARDED_AD_PLACEMENT, callback);

    public void DoubleCoinsButtonClicked(Action<AdStatus> callback) =>
        ShowRewardedAd(DOUBLE_COINS_REWARDED_AD_PLACEMENT, callback);

    public void EmojiLevelButtonClicked(Action<AdStatus> callback) =>
        ShowRewardedAd(EMOJI_LEVEL_REWARDED_AD_PLACEMENT, callback);

    /// <summary>Shows an ad that unlocks a past daily challenge.</summary>
    /// <param name="day">The day to unlock.</param>
    public void DailyChallengeButtonClicked(Action<AdStatus> callback, string day = "") =>
        ShowRewardedAd(DAILY_CHALLENGE_REWARDED_AD_PLACEMENT, callback, day);

    /// <summary>Shows the banner.</summary>
    /// <returns>Whether a banner is available and will be shown.</returns>
    public bool ShowBanner()
    {
        // The order matters, because ShowBannerAd acts on the module and must run only after the
        // memory and no-ads checks have passed. Critical memory blocks the banner only while
        // BannerLowMemoryOptimization is on. An absent module yields null, which isn't true and so
        // counts as a refusal.
        if (
            (
                AdsSettings.BannerLowMemoryOptimization
                && MemoryTrackerService.Instance.Status.MemoryUsageLevel == MemoryUsageLevel.Critical
            )
            || NoAdsManager.Instance.IsNoAdsPurchased
            || AdModule?.ShowBannerAd(BANNER_AD_PLACEMENT) != true
            || _bannerAdInfo == null
        )
        {
            return false;
        }

        // AdModule can't be null here, since the condition above has returned in that case.
        // Modules that do their own analytics are left out of this count.
        if (!AdModule.HandlesAnalyticsInternally)
        {
            // Raised before it is sent, so that the user property includes this banner.
            SaveManager.BannerAdCount++;
            Numbers.SendUserProperty(UserPropertyKeys.AdBannerTotal, SaveManager.BannerAdCount);
        }

        return true;
    }

    /// <summary>
    /// Hides the banner. Other screens can then use its space. The board doesn't, because it must not move during a
    /// level.
    /// </summary>
    public void HideBanner()
    {
        AdModule?.HideBannerAd();
        // Runs even without a module, so that BannerAdsManager always clears IsBannerShowing and
        // informs its listeners. Hiding the banner directly on the module would leave that state
        // outdated.
        BannerAdsManager.Instance.OnBannerHidden();
    }

    protected override void OnEnabled()
    {
        // While a start time is set, enabling the component again keeps it, so the wait after the
        // session start doesn't begin anew.
        if (start == null)
        {
            start = Clock.UtcNow;
            Log.Info($"[AdsManager] OnEnable: session-start gate armed → next allowed at {LocalDeadline:o}");
        }

        Subscribe(GrantRewardOnQuit, on => Object.Stage!.Quitting += on, off => Object.Stage!.Quitting -= off);
        Subscribe(OnRewardReady, on => Screen.RewardReady += on, off => Screen.RewardReady -= off);
        // With a module already present, OnInitialized may have been raised before now, and
        // waiting for it could mean never subscribing.
        if (AdModule != null)
        {
            SubscribeToAdModuleEvents();
        }
        else
        {
            // The local makes both lambdas use the same service, so the handler is removed from
            // the object it was added to.
            var service = AdService.Instance;
            Subscribe(
                SubscribeToAdModuleEvents,
                on => service.OnInitialized += on,
                off => service.OnInitialized -= off
            );
        }
    }

    /// <summary>Whether an ad is loaded and its reward isn't empty.</summary>
    private static bool IsRewardedAdAvailable(string placement) =>
        AdModule?.IsRewardedAdAvailable(placement) == true && AdPlacementReward.ForPlacement(placement)?.Amount() != 0;

    /// <summary>Shows an interstitial if the player has reached the first level with ads for this placement.</summary>
    /// <param name="firstLevel">The first level with ads; 0 to disable them.</param>
    private bool ShowInterstitialFromLevel(
        int firstLevel,
        int level,
        GameType gameType,
        string placement,
        Action<AdStatus> callback,
        [CallerMemberName] string caller = ""
    )
    {
        // Must come before the level comparison. With a first level of 0, a player at level 5
        // would pass it (5 < 0 is false) and see ads for a disabled placement.
        if (firstLevel <= 0)
        {
            callback(AdStatus.Disabled);
            return false;
        }

        // This branch only logs and then falls through to NotRequired below. The caller name is
        // filled in by CallerMemberName, so the log shows, for example, LevelCompleted.
        if (level < firstLevel)
        {
            Log.Info($"[AdsManager] {caller}: level={level} below threshold={firstLevel} (gameType={gameType})");
        }
        else if (CanShowInterstitialAd())
        {
            // ShowInterstitialAd takes over the callback. Returning right here keeps the lines
            // below from calling it a second time.
            return ShowInterstitialAd(placement, callback);
        }

        // Reached when the level is too low or CanShowInterstitialAd refuses. Unlike Disabled,
        // NotRequired means that the placement has ads, but none is due now.
        callback(AdStatus.NotRequired);
        return false;
    }
}
