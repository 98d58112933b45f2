namespace Lexora.Configs;

/// <summary>Enables features, sets their unlock levels, and configures their behavior.</summary>
public sealed class GameplaySettings : AbstractConfig
{
    // The levels at which features are unlocked. 0 or less disables a feature.
    public int colorLevels;

    [Unused]
    public int emojiLevels;

    public int dailyGoals = 3;
    public int hintUnlockLevel = 2;
    public int rateUsPopUpLevel = 2;
    public int energySystem = 1;
    public int holidayOffer;
    public int dailyChallenges;
    public int welcomeBackOffer;
    public int progressBarGift;
    public int giftLevelMilestone;
    public int gluedTiles;
    public int screwdriver;
    public int thematicEvent;
    public int coinEconomy;
    public int bonusLevel;

    // Feature switches. 0 turns a feature off.
    public int guideAllExtraCategories;
    public int hardLevelsEnabled = 1;

    [Unused]
    public int isExtraCategoryEnabled;

    public int languagesPopupEnabled = 1;
    public int languagesPopupNotEnglishOnly;
    public int softUpdatePopupEnabled = 1;
    public int hardUpdatePopupEnabled = 1;
    public int shopEnabled = 1;
    public int noAdsEnabled = 1;
    public int endScreenQuotes;
    public int memoryTracker = 1;
    public int adBufferEnabled;

    public ContinueButtonBehaviour continueButtonBehaviour;
    public HintBehaviour hintBehaviour = HintBehaviour.Persistent;
    public HintSelectionMode hintSelectionMode = HintSelectionMode.Random;
    public HintButtonPlacement hintButtonPlacement;

    /// <summary>Seconds without a move until the tutorial shows the player where the first picture belongs.</summary>
    public float delayFTUEContinueLevel = 7;

    /// <summary>
    /// Number of levels between two attempts to ask for a rating. The first attempt is at
    /// <see cref="rateUsPopUpLevel"/>, and the player is asked only once. 0 for a single attempt.
    /// </summary>
    public int rateUsPopUpFrequency = 50;

    /// <summary>The last level that shows its title above the board.</summary>
    public int showTitleUntilLevel = 4;

    /// <summary>
    /// After a win, the next level starts without a return to the lobby if its number is lower than this. Up to this
    /// level, the game also opens on the board instead of in the lobby.
    /// </summary>
    public int skipLobbyUntilLevel = 1;

    /// <summary>
    /// Seconds before startup is retried after the player has clicked the retry button of the no-connection popup.
    /// </summary>
    public int totalSecondToWaitBeforeRetry = 15;

    [NonNegative]
    public int hintsPerRewardedAd = 1;

    [NonNegative]
    public int tutorialCompleteHintsReward = 3;

    public int lowMemoryPollSeconds = 3;
    public int bonusLevelsPrecacheCount;
    public int totalLevelsToDownloadInChunk = 100;

    [Unused]
    public bool IsColorLevelEnabled => colorLevels > 0;
    public int ColorLevels_UnlockLevel => colorLevels;

    [Unused]
    public bool IsEmojiLevelEnabled => emojiLevels > 0;

    [Unused]
    public int EmojiLevels_UnlockLevel => emojiLevels;
    public bool IsDailyGoalEnabled => dailyGoals > 0;

    [Unused]
    public int DailyGoals_UnlockLevel => dailyGoals;
    public bool IsHintEnabled => hintUnlockLevel > 0;
    public int HintUnlockLevel => hintUnlockLevel;

    [Unused]
    public bool IsRateUsEnabled => rateUsPopUpLevel > 0;
    public int RateUs_UnlockLevel => rateUsPopUpLevel;
    public int RateUs_Frequency => rateUsPopUpFrequency;
    public bool EnergySystemEnabled => energySystem > 0;
    public int EnergySystemUnlockLevel => energySystem;

    [Unused]
    public bool IsHolidayOfferEnabled => holidayOffer > 0;

    [Unused]
    public int HolidayOfferUnlockLevel => holidayOffer;
    public bool IsDailyChallengesEnabled => dailyChallenges > 0;

    public int DailyChallengesUnlockLevel => dailyChallenges;

    [Unused]
    public bool IsWelcomeBackOfferEnabled => welcomeBackOffer > 0;

    [Unused]
    public int WelcomeBackOfferUnlockLevel => welcomeBackOffer;
    public bool IsProgressBarGiftEnabled => progressBarGift > 0;

    [Unused]
    public int ProgressBarGiftUnlockLevel => progressBarGift;
    public bool GiftLevelEnabled => giftLevelMilestone > 0;
    public int GiftLevelUnlock => giftLevelMilestone;

    [Unused]
    public bool IsGluedTilesEnabled => gluedTiles > 0;
    public int GluedTiles_UnlockLevel => gluedTiles;

    [Unused]
    public bool IsScrewdriverEnabled => screwdriver > 0;
    public int Screwdriver_UnlockLevel => screwdriver;
    public bool IsThematicEventEnabled => thematicEvent > 0;

    public int ThematicEventUnlockLevel => thematicEvent;
    public bool IsCoinEconomyEnabled => coinEconomy > 0;
    public int CoinEconomyUnlockLevel => coinEconomy;

    [Unused]
    public bool IsBonusLevelEnabled => bonusLevel > 0;
    public int BonusLevelUnlockLevel => bonusLevel;

    public bool GuideAllExtraCategories => guideAllExtraCategories != 0;
    public bool HardLevelsEnabled => hardLevelsEnabled != 0;

    [Unused]
    public bool IsExtraCategoryEnabled => isExtraCategoryEnabled != 0;
    public bool LanguagesPopupEnabled => languagesPopupEnabled != 0;
    public bool LanguagesPopupNotEnglishOnly => languagesPopupNotEnglishOnly != 0;
    public bool SoftUpdatePopupEnabled => softUpdatePopupEnabled != 0;
    public bool HardUpdatePopupEnabled => hardUpdatePopupEnabled != 0;
    public bool ShopEnabled => shopEnabled != 0;
    public bool NoAdsEnabled => noAdsEnabled != 0;
    public bool EndScreenQuotes => endScreenQuotes != 0;
    public bool MemoryTracker => memoryTracker != 0;
    public bool AdBufferEnabled => adBufferEnabled > 0;

    public ContinueButtonBehaviour ContinueButtonBehaviour => continueButtonBehaviour;
    public HintButtonPlacement HintButtonPlacement => hintButtonPlacement;

    [Unused]
    public float DelayFTUEContinueLevel => delayFTUEContinueLevel;
    public int ShowTitleUntilLevel => showTitleUntilLevel;
    public int SkipLobbyUntilLevel => skipLobbyUntilLevel;

    [Unused]
    public int TotalSecondToWaitBeforeRetry => totalSecondToWaitBeforeRetry;
    public int TutorialCompleteHintsReward => tutorialCompleteHintsReward;
    public int LowMemoryPollSeconds => lowMemoryPollSeconds;
    public int BonusLevelsPrecacheCount => bonusLevelsPrecacheCount;

    public HintBehaviour HintBehaviour
    {
        get => hintBehaviour;
        set => hintBehaviour = value;
    }

    public HintSelectionMode HintSelectionMode
    {
        get => hintSelectionMode;
        set => hintSelectionMode = value;
    }

    public int HintsPerRewardedAd
    {
        get => hintsPerRewardedAd;
        set => hintsPerRewardedAd = value;
    }
}
