namespace Lexora.Configs;

/// <summary>Settings for when ads are shown and how they are loaded.</summary>
public sealed class AdsSettings : AbstractConfig
{
    // The first level with ads, for each placement. Season events and daily challenges have their own level numbers.
    // Values of 0 or less disable the placement.
    public int adbreak = 7;
    public int showInterAfterPlayButton = 10;
    public int showInterAfterLevelComplete = 3;
    public int showInterAfterPlayButtonCalendar;
    public int showInterAfterLevelCompleteCalendar = 1;
    public int showInterAfterPlayButtonSeasonEvent;
    public int showInterAfterLevelCompleteSeasonEvent = 1;
    public int bannerStartMainMenu = 2;
    public int bannerStartLevel = 2;
    public int bannerStartSettingPopup;

    // Delays, timeouts and check intervals in seconds.
    public float interstitialStartTimeout = 30;
    public float interstitialTimeout = 30;
    public float timeoutAfterRewardedAd = 20;
    public int bootInterLoadDelay = 10;
    public int bootRewardLoadDelay = 10;
    public int interValidationInterval = 3600;
    public int rewardValidationInterval = 3600;

    // Switches: 0 is off, other values are on.
    public int flexibleAd = 1;
    public int useBehaviouralCooldown;
    public int bannerLowMemoryOptimization = 1;

    /// <summary>
    /// Source of ads. 1: mediation with one ad unit per format. 2: mediation with an ad pool. 3: the studio's ad
    /// module. Others: no ads.
    /// </summary>
    public int adBehavior = 2;

    /// <summary>Max number of concurrent load requests.</summary>
    public int interReqLimit = 5;

    /// <inheritdoc cref="interReqLimit"/>
    public int rewardReqLimit = 5;

    public int adLoadStrategy = 3;

    /// <summary>
    /// The first main level with a banner or an ad that the player didn't request. 0 if there is none. Daily challenges
    /// and season events count from the main level that unlocks them.
    /// </summary>
    public int GetFirstLevelWithAds(GameplaySettings gameplay) =>
        new[]
        {
            adbreak,
            showInterAfterPlayButton,
            showInterAfterLevelComplete,
            bannerStartMainMenu,
            bannerStartLevel,
            Math.Max(showInterAfterPlayButtonCalendar, showInterAfterLevelCompleteCalendar) > 0
                ? gameplay.DailyChallengesUnlockLevel
                : 0,
            Math.Max(showInterAfterPlayButtonSeasonEvent, showInterAfterLevelCompleteSeasonEvent) > 0
                ? gameplay.ThematicEventUnlockLevel
                : 0,
        }
            .Where(static level => level > 0)
            .DefaultIfEmpty()
            .Min();

    public bool IsAdBreakEnabled => adbreak > 0;
    public int Adbreak_UnlockLevel => adbreak;

    [Unused]
    public bool IsPlayButtonAdAvailable => showInterAfterPlayButton > 0;
    public int ShowInterAfterPlayButton => showInterAfterPlayButton;

    [Unused]
    public bool IsLevelCompleteAdAvailable => showInterAfterLevelComplete > 0;
    public int ShowInterAfterLevelComplete => showInterAfterLevelComplete;

    [Unused]
    public bool IsCalendarPlayButtonAdAvailable => showInterAfterPlayButtonCalendar > 0;
    public int ShowInterAfterPlayButtonCalendar => showInterAfterPlayButtonCalendar;

    [Unused]
    public bool IsCalendarLevelCompleteAdAvailable => showInterAfterLevelCompleteCalendar > 0;
    public int ShowInterAfterLevelCompleteCalendar => showInterAfterLevelCompleteCalendar;

    [Unused]
    public bool IsSeasonEventPlayButtonAdAvailable => showInterAfterPlayButtonSeasonEvent > 0;
    public int ShowInterAfterPlayButtonSeasonEvent => showInterAfterPlayButtonSeasonEvent;

    [Unused]
    public bool IsSeasonEventLevelCompleteAdAvailable => showInterAfterLevelCompleteSeasonEvent > 0;
    public int ShowInterAfterLevelCompleteSeasonEvent => showInterAfterLevelCompleteSeasonEvent;

    [Unused]
    public bool IsBannerMainMenuAvailable => bannerStartMainMenu > 0;
    public int BannerStartMainMenu => bannerStartMainMenu;

    [Unused]
    public bool IsBannerGameplayAvailable => bannerStartLevel > 0;
    public int BannerStartLevel => bannerStartLevel;

    [Unused]
    public bool IsBannerSettingsAvailable => bannerStartSettingPopup > 0;
    public int BannerStartSettingPopup => bannerStartSettingPopup;
    public float InterstitialStartTimeout => interstitialStartTimeout;
    public float InterstitialTimeout => interstitialTimeout;
    public float TimeoutAfterRewardedAd => timeoutAfterRewardedAd;
    public int BootInterLoadDelay => bootInterLoadDelay;
    public int BootRewardLoadDelay => bootRewardLoadDelay;
    public int InterValidationInterval => interValidationInterval;
    public int RewardValidationInterval => rewardValidationInterval;
    public bool FlexibleAd => flexibleAd != 0;
    public bool UseBehaviouralCooldown => useBehaviouralCooldown != 0;
    public bool BannerLowMemoryOptimization => bannerLowMemoryOptimization != 0;
    public int AdBehavior => adBehavior;
    public int InterReqLimit => interReqLimit;
    public int RewardReqLimit => rewardReqLimit;
    public int AdLoadStrategy => adLoadStrategy;
}
