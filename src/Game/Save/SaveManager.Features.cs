/*
 * Gives the rest of the game static access to saved tutorial steps, ads, purchases, coins,
 * settings and daily goals. The properties hold no state of their own: reads and writes go through
 * the private Save property to the one PlayerSave instance. Related values are stored one by one,
 * so callers must keep them consistent. The two audio switches also raise AudioSettingsChanged.
 * The records near the end work differently: a caller changes the object in place and then calls
 * the matching Save method, because no setter runs.
 */
using System.Diagnostics.CodeAnalysis;

namespace Lexora.Gameplay;

/// <content>Saved values of features outside the levels, such as tutorials, purchases and daily goals.</content>
public partial class SaveManager
{
    /// <summary>
    /// The tutorial flags are independent of each other, and no order between them is enforced
    /// here. The setters also accept false, which marks a step as not completed again.
    /// </summary>
    public static bool IsIntroCompleted
    {
        get => Save.IsIntroCompleted;
        set => Save.IsIntroCompleted = value;
    }
    public static bool IsCategoryCompleted
    {
        get => Save.IsCategoryCompleted;
        set => Save.IsCategoryCompleted = value;
    }
    public static bool IsMergeCompleted
    {
        get => Save.IsMergeCompleted;
        set => Save.IsMergeCompleted = value;
    }
    public static bool IsContinueLevelCompleted
    {
        get => Save.IsContinueLevelCompleted;
        set => Save.IsContinueLevelCompleted = value;
    }
    public static bool IsHintCompleted
    {
        get => Save.IsHintCompleted;
        set => Save.IsHintCompleted = value;
    }
    public static bool IsHardModeCompleted
    {
        get => Save.IsHardModeCompleted;
        set => Save.IsHardModeCompleted = value;
    }
    public static bool IsExtraCategoryCompleted
    {
        get => Save.IsExtraCategoryCompleted;
        set => Save.IsExtraCategoryCompleted = value;
    }
    public static bool IsColorLevelCompleted
    {
        get => Save.IsColorLevelCompleted;
        set => Save.IsColorLevelCompleted = value;
    }
    /// <summary>
    /// Kept apart from IsColorLevelCompleted, so having shown the splash doesn't count as having
    /// completed the step.
    /// </summary>
    public static bool IsColorLevelSplashShown
    {
        get => Save.IsColorLevelSplashShown;
        set => Save.IsColorLevelSplashShown = value;
    }
    public static bool IsFirstOutOfMovesCompleted
    {
        get => Save.IsFirstOutOfMovesCompleted;
        set => Save.IsFirstOutOfMovesCompleted = value;
    }
    public static bool IsEnergyFTUECompleted
    {
        get => Save.IsEnergyFTUECompleted;
        set => Save.IsEnergyFTUECompleted = value;
    }
    public static bool IsGluedTilesFTUECompleted
    {
        get => Save.IsGluedTilesFTUECompleted;
        set => Save.IsGluedTilesFTUECompleted = value;
    }
    public static bool IsScrewdriverFTUECompleted
    {
        get => Save.IsScrewdriverFTUECompleted;
        set => Save.IsScrewdriverFTUECompleted = value;
    }
    public static bool IsDailyGoalFTUECompleted
    {
        get => Save.IsDailyGoalFTUECompleted;
        set => Save.IsDailyGoalFTUECompleted = value;
    }
    /// <summary>
    /// Stored separately from IsDailyGoalFTUECompleted. Code that finishes or resets both steps has
    /// to write both flags.
    /// </summary>
    public static bool IsDailyGoalSplashFTUECompleted
    {
        get => Save.IsDailyGoalSplashFTUECompleted;
        set => Save.IsDailyGoalSplashFTUECompleted = value;
    }

    /// <summary>
    /// The ad counters have no increment method. With InterstitialAdCount++ at 4, the getter
    /// returns 4 and the setter then stores 5, so each shown ad costs one read and one write.
    /// </summary>
    public static int InterstitialAdCount
    {
        get => Save.InterstitialAdCount;
        set => Save.InterstitialAdCount = value;
    }
    public static int RewardedAdCount
    {
        get => Save.RewardedAdCount;
        set => Save.RewardedAdCount = value;
    }
    public static int BannerAdCount
    {
        get => Save.BannerAdCount;
        set => Save.BannerAdCount = value;
    }
    /// <summary>
    /// Revenue is kept as whole numbers per ad format. The three formats must use the same unit,
    /// because TotalAdRevenue adds them without converting.
    /// </summary>
    public static long InterstitialRevenue
    {
        get => Save.InterstitialRevenue;
        set => Save.InterstitialRevenue = value;
    }
    public static long RewardedRevenue
    {
        get => Save.RewardedRevenue;
        set => Save.RewardedRevenue = value;
    }
    public static long BannerRevenue
    {
        get => Save.BannerRevenue;
        set => Save.BannerRevenue = value;
    }
    /// <summary>
    /// Computed from the three stored amounts on each read, so it has no setter and can't drift
    /// from them. Amounts of 300, 200 and 50 give 550.
    /// </summary>
    public static long TotalAdRevenue => InterstitialRevenue + RewardedRevenue + BannerRevenue;

    /// <summary>
    /// The start, the end and the type of the ad-free period are three separate values. Setting
    /// this time doesn't move NoAdsEndTime, so a caller that records a new period has to write all
    /// of them.
    /// </summary>
    public static DateTime NoAdsPurchasedTime
    {
        get => Save.NoAdsPurchasedTime;
        set => Save.NoAdsPurchasedTime = value;
    }
    public static DateTime NoAdsEndTime
    {
        get => Save.NoAdsEndTime;
        set => Save.NoAdsEndTime = value;
    }
    public static NoAdsType LastNoAdsType
    {
        get => Save.LastNoAdsType;
        set => Save.LastNoAdsType = value;
    }

    /// <summary>
    /// PurchaseCountNoAds isn't derived from this count, and raising one leaves the other as it is.
    /// A purchase that belongs in both must be added to both.
    /// </summary>
    public static int PurchaseCount
    {
        get => Save.PurchaseCount;
        set => Save.PurchaseCount = value;
    }
    public static int PurchaseCountNoAds
    {
        get => Save.PurchaseCountNoAds;
        set => Save.PurchaseCountNoAds = value;
    }
    /// <summary>
    /// The time, product, price and currency of the last purchase are written one at a time. Set
    /// all four together, or they will describe different purchases.
    /// </summary>
    public static DateTime LastPurchaseTime
    {
        get => Save.LastPurchaseTime;
        set => Save.LastPurchaseTime = value;
    }
    public static string LastPurchasedProductId
    {
        get => Save.LastPurchasedProductId;
        set => Save.LastPurchasedProductId = value;
    }
    public static long LastPurchasedPrice
    {
        get => Save.LastPurchasedPrice;
        set => Save.LastPurchasedPrice = value;
    }
    public static string LastPurchasedCurrencyCode
    {
        get => Save.LastPurchasedCurrencyCode;
        set => Save.LastPurchasedCurrencyCode = value;
    }
    /// <summary>
    /// The setter stores what it is given and doesn't compare. With 999 stored, assigning 499
    /// passes 499 on, so the caller must check first that the new price is higher, and then update
    /// HighestPurchasedProductId too.
    /// </summary>
    public static long HighestPurchasedPrice
    {
        get => Save.HighestPurchasedPrice;
        set => Save.HighestPurchasedPrice = value;
    }
    public static string HighestPurchasedProductId
    {
        get => Save.HighestPurchasedProductId;
        set => Save.HighestPurchasedProductId = value;
    }
    /// <summary>
    /// A stored running total, unlike TotalAdRevenue, which is computed. Neither ad revenue nor
    /// RevenueNoAdsTotal is added to it here.
    /// </summary>
    public static long RevenueTotal
    {
        get => Save.RevenueTotal;
        set => Save.RevenueTotal = value;
    }
    public static long RevenueNoAdsTotal
    {
        get => Save.RevenueNoAdsTotal;
        set => Save.RevenueNoAdsTotal = value;
    }

    [Unused]
    public static string LastTransactionId
    {
        get => Save.LastTransactionId;
        set => Save.LastTransactionId = value;
    }

    /// <summary>
    /// Only the moment of the claim is kept. Whether enough time has passed for another claim is
    /// for the caller to work out.
    /// </summary>
    public static DateTime CoinEconomy_FreeCoinsLastClaimTime
    {
        get => Save.CoinEconomy_FreeCoinsLastClaimTime;
        set => Save.CoinEconomy_FreeCoinsLastClaimTime = value;
    }

    [Unused]
    public static int CoinEconomy_FreeCoinsClaimCount
    {
        get => Save.CoinEconomy_FreeCoinsClaimCount;
        set => Save.CoinEconomy_FreeCoinsClaimCount = value;
    }

    [Unused]
    public static int CoinEconomy_FreeCoinsLastResetDay
    {
        get => Save.CoinEconomy_FreeCoinsLastResetDay;
        set => Save.CoinEconomy_FreeCoinsLastResetDay = value;
    }

    [Unused]
    public static int CoinEconomy_ShopNotificationLastCheckDay
    {
        get => Save.CoinEconomy_ShopNotificationLastCheckDay;
        set => Save.CoinEconomy_ShopNotificationLastCheckDay = value;
    }

    [Unused]
    public static bool CoinEconomy_ShopNotificationShown
    {
        get => Save.CoinEconomy_ShopNotificationShown;
        set => Save.CoinEconomy_ShopNotificationShown = value;
    }

    [Unused]
    public static int CoinEconomy_TotalCoinsEarned
    {
        get => Save.CoinEconomy_TotalCoinsEarned;
        set => Save.CoinEconomy_TotalCoinsEarned = value;
    }

    [Unused]
    public static int CoinEconomy_TotalCoinsSpent
    {
        get => Save.CoinEconomy_TotalCoinsSpent;
        set => Save.CoinEconomy_TotalCoinsSpent = value;
    }

    [Unused]
    public static int CoinEconomy_CoinPacksPurchased
    {
        get => Save.CoinEconomy_CoinPacksPurchased;
        set => Save.CoinEconomy_CoinPacksPurchased = value;
    }

    /// <summary>
    /// The number of ads left and the start of the cooldown belong together, but no timer runs
    /// here. The caller has to compare the start time with the current time and write the new
    /// number itself.
    /// </summary>
    public static int OutOfEnergyAdsAvailable
    {
        get => Save.OutOfEnergyAdsAvailable;
        set => Save.OutOfEnergyAdsAvailable = value;
    }
    public static DateTime OutOfEnergyCooldownStartTime
    {
        get => Save.OutOfEnergyCooldownStartTime;
        set => Save.OutOfEnergyCooldownStartTime = value;
    }
    /// <summary>
    /// Counted apart from the out-of-energy ads, with its own cooldown, so using up one offer
    /// doesn't use up the other.
    /// </summary>
    public static int HintAdsAvailable
    {
        get => Save.HintAdsAvailable;
        set => Save.HintAdsAvailable = value;
    }
    public static DateTime HintAdsCooldownStartTime
    {
        get => Save.HintAdsCooldownStartTime;
        set => Save.HintAdsCooldownStartTime = value;
    }

    public static bool SoundEnabled
    {
        get => Save.SoundEnabled;
        set
        {
            Save.SoundEnabled = value;
            // Raised after the value is stored, so that a handler that reads SoundEnabled gets the
            // new setting. It is also raised when the value hasn't changed, and handlers run
            // before the setter returns. A handler must not set the switch unconditionally, or it
            // would call itself without end.
            AudioSettingsChanged?.Invoke();
        }
    }
    /// <summary>
    /// Raises the same event as SoundEnabled. The event carries no argument, so a handler can't
    /// tell which switch was set and should read both.
    /// </summary>
    public static bool MusicEnabled
    {
        get => Save.MusicEnabled;
        set
        {
            Save.MusicEnabled = value;
            AudioSettingsChanged?.Invoke();
        }
    }
    /// <summary>
    /// Raises no event, unlike the audio switches. Code that depends on it has to read the current
    /// value when it needs it.
    /// </summary>
    public static bool HapticEnabled
    {
        get => Save.HapticEnabled;
        set => Save.HapticEnabled = value;
    }

    public static int DailyGoalsCurrentSegmentId
    {
        get => Save.DailyGoals_CurrentSegmentId;
        set => Save.DailyGoals_CurrentSegmentId = value;
    }
    /// <summary>
    /// The day is stored as an int key rather than a DateTime. Code that compares it with the
    /// current day must build its key in the same way as the code that wrote it.
    /// </summary>
    public static int DailyGoalsLastDayKey
    {
        get => Save.DailyGoals_LastDayKey;
        set => Save.DailyGoals_LastDayKey = value;
    }
    public static int DailyGoalsCompletedCount
    {
        get => Save.DailyGoals_CompletedCount;
        set => Save.DailyGoals_CompletedCount = value;
    }
    public static bool DailyGoalsRewardClaimed
    {
        get => Save.DailyGoals_RewardClaimed;
        set => Save.DailyGoals_RewardClaimed = value;
    }

    /// <summary>
    /// The attribute lets callers assign null although the getter is declared to return a list.
    /// Editing a returned list in place doesn't run the setter, so assign the list again after a
    /// change. The same holds for the two lists of days below.
    /// </summary>
    [AllowNull]
    public static List<int> DailyGoalsPerTaskProgress
    {
        get => Save.DailyGoals_PerTaskProgress;
        set => Save.DailyGoals_PerTaskProgress = value;
    }

    [AllowNull]
    public static List<int> DailyGoalsReachedDays
    {
        get => Save.DailyGoals_ReachedDays;
        set => Save.DailyGoals_ReachedDays = value;
    }

    /// <summary>
    /// Separate from DailyGoalsReachedDays: adding a day to one list doesn't add it to the other.
    /// </summary>
    [AllowNull]
    public static List<int> DailyGoalsPaidDays
    {
        get => Save.DailyGoals_PaidDays;
        set => Save.DailyGoals_PaidDays = value;
    }
    /// <summary>
    /// Success and failure streaks are two counters, and nothing here resets one when the other
    /// grows. The caller has to write both when a streak ends.
    /// </summary>
    public static int DailyGoalsSuccessStreakDays
    {
        get => Save.DailyGoals_SuccessStreakDays;
        set => Save.DailyGoals_SuccessStreakDays = value;
    }
    public static int DailyGoalsFailureStreakDays
    {
        get => Save.DailyGoals_FailureStreakDays;
        set => Save.DailyGoals_FailureStreakDays = value;
    }
    public static int DailyGoalsUnlockDayKey
    {
        get => Save.DailyGoals_UnlockDayKey;
        set => Save.DailyGoals_UnlockDayKey = value;
    }
    public static int DailyGoalsLoggedInDaysSinceUnlock
    {
        get => Save.DailyGoals_LoggedInDaysSinceUnlock;
        set => Save.DailyGoals_LoggedInDaysSinceUnlock = value;
    }
    /// <summary>
    /// Separate from DailyGoalsCompletedCount, so resetting that count doesn't lower this total.
    /// </summary>
    public static int DailyGoalsLifetimeCompletedTotal
    {
        get => Save.DailyGoals_LifetimeCompletedTotal;
        set => Save.DailyGoals_LifetimeCompletedTotal = value;
    }

    // Features change the following records directly and then save them. The records are null until the save is loaded.
    public static BonusLevelSaveData? BonusLevels => Save.BonusLevels;
    /// <summary>
    /// There is no setter, so callers can change the record's contents but can't replace the record
    /// through this class. Follow a change with SaveAdGrace.
    /// </summary>
    public static AdGraceSaveData? AdGrace => Save.AdGrace;
    public static DailyChallengeSaveData? DailyChallenges => Save.DailyChallenges;
    public static SeasonEventSaveData? SeasonEvent => Save.SeasonEvent;
    public static WelcomeBackSaveData? WelcomeBack => Save.WelcomeBack;
    public static GiftMilestoneSaveData? GiftMilestone => Save.GiftMilestone;
    public static ProgressBarGiftSaveData? ProgressBarGift => Save.ProgressBarGift;

    /// <summary>Saves immediately, so that a started bonus level isn't offered again after a crash.</summary>
    public static void SaveBonusLevels() => Save.SaveToLocalImmediate();

    /// <summary>
    /// Call this after changing AdGrace, since editing the record doesn't go through a setter here.
    /// This method and the ones below make the same request without naming a record, whereas
    /// SaveBonusLevels asks for an immediate write on the device.
    /// </summary>
    public static void SaveAdGrace() => Save.SaveToCloud();

    public static void SaveDailyChallenges() => Save.SaveToCloud();

    public static void SaveSeasonEvent() => Save.SaveToCloud();

    public static void SaveWelcomeBack() => Save.SaveToCloud();

    public static void SaveGiftMilestone() => Save.SaveToCloud();

    public static void SaveProgressBarGift() => Save.SaveToCloud();
}
