using System.Diagnostics.CodeAnalysis;

namespace Vex.Save;

/// <content>Values in the cloud record, which is synced between the player's devices.</content>
public partial class PlayerSave
{
    public int CurrentLevel
    {
        get => Cloud.currentLevel;
        set => SaveCloud(Cloud.currentLevel = value);
    }
    public string SegmentName
    {
        get => Cloud.playerData.SegmentName;
        set => SaveCloud(Cloud.playerData.SegmentName = value);
    }

    public int Hints
    {
        get => Inventory.hints;
        set => SaveBalance(ref Inventory.hints, Inventory.hintLedger, value);
    }
    public int Coins
    {
        get => Inventory.coins;
        set => SaveBalance(ref Inventory.coins, Inventory.coinLedger, value);
    }
    public bool StartingCoinsGranted
    {
        get => Inventory.startingCoinsGranted;
        set => SaveInventory(Inventory.startingCoinsGranted = value);
    }
    public DateTime OutOfEnergyCooldownStartTime
    {
        get => Inventory.OutOfEnergyCooldownStartTime;
        set => SaveInventory(Inventory.OutOfEnergyCooldownStartTime = value);
    }
    public DateTime HintAdsCooldownStartTime
    {
        get => Inventory.HintAdsCooldownStartTime;
        set => SaveInventory(Inventory.HintAdsCooldownStartTime = value);
    }
    public int OutOfEnergyAdsAvailable
    {
        get => IsLoaded ? Inventory.outOfEnergyAdsAvailable : 0;
        set => SaveInventory(Inventory.outOfEnergyAdsAvailable = value);
    }
    public int HintAdsAvailable
    {
        get => IsLoaded ? Inventory.hintAdsAvailable : 0;
        set => SaveInventory(Inventory.hintAdsAvailable = value);
    }

    public bool IsIntroCompleted
    {
        get => Tutorial.isIntroCompleted;
        set => SaveCloud(Tutorial.isIntroCompleted = value);
    }
    public bool IsCategoryCompleted
    {
        get => Tutorial.isCategoryCompleted;
        set => SaveCloud(Tutorial.isCategoryCompleted = value);
    }
    public bool IsMergeCompleted
    {
        get => Tutorial.isMergeCompleted;
        set => SaveCloud(Tutorial.isMergeCompleted = value);
    }
    public bool IsContinueLevelCompleted
    {
        get => Tutorial.isContinueLevelCompleted;
        set => SaveCloud(Tutorial.isContinueLevelCompleted = value);
    }
    public bool IsHintCompleted
    {
        get => Tutorial.isHintCompleted;
        set => SaveCloud(Tutorial.isHintCompleted = value);
    }
    public bool IsHardModeCompleted
    {
        get => Tutorial.isHardModeCompleted;
        set => SaveCloud(Tutorial.isHardModeCompleted = value);
    }
    public bool IsExtraCategoryCompleted
    {
        get => Tutorial.isExtraCategoryCompleted;
        set => SaveCloud(Tutorial.isExtraCategoryCompleted = value);
    }
    public bool IsColorLevelCompleted
    {
        get => Tutorial.isColorLevelCompleted;
        set => SaveCloud(Tutorial.isColorLevelCompleted = value);
    }
    public bool IsColorLevelSplashShown
    {
        get => Tutorial.isColorLevelSplashShown;
        set => SaveCloud(Tutorial.isColorLevelSplashShown = value);
    }
    public bool IsFirstOutOfMovesCompleted
    {
        get => Tutorial.isFirstOutOfMovesCompleted;
        set => SaveCloud(Tutorial.isFirstOutOfMovesCompleted = value);
    }
    public bool IsEnergyFTUECompleted
    {
        get => Tutorial.isEnergyFTUECompleted;
        set => SaveCloud(Tutorial.isEnergyFTUECompleted = value);
    }
    public bool IsGluedTilesFTUECompleted
    {
        get => Tutorial.isGluedTilesFTUECompleted;
        set => SaveCloud(Tutorial.isGluedTilesFTUECompleted = value);
    }
    public bool IsScrewdriverFTUECompleted
    {
        get => Tutorial.isScrewdriverFTUECompleted;
        set => SaveCloud(Tutorial.isScrewdriverFTUECompleted = value);
    }

    public int DailyGoals_CurrentSegmentId
    {
        get => Goals.currentSegmentId;
        set => SaveCloud(Goals.currentSegmentId = value);
    }
    public int DailyGoals_LastDayKey
    {
        get => Goals.lastDayKey;
        set => SaveCloud(Goals.lastDayKey = value);
    }
    public int DailyGoals_CompletedCount
    {
        get => Goals.completedCount;
        set => SaveCloud(Goals.completedCount = value);
    }
    public bool DailyGoals_RewardClaimed
    {
        get => Goals.rewardClaimed;
        set => SaveCloud(Goals.rewardClaimed = value);
    }
    public int DailyGoals_SuccessStreakDays
    {
        get => Goals.successStreakDays;
        set => SaveCloud(Goals.successStreakDays = value);
    }
    public int DailyGoals_FailureStreakDays
    {
        get => Goals.failureStreakDays;
        set => SaveCloud(Goals.failureStreakDays = value);
    }
    public int DailyGoals_UnlockDayKey
    {
        get => Goals.unlockDayKey;
        set => SaveCloud(Goals.unlockDayKey = value);
    }
    public int DailyGoals_LoggedInDaysSinceUnlock
    {
        get => Goals.loggedInDaysSinceUnlock;
        set => SaveCloud(Goals.loggedInDaysSinceUnlock = value);
    }
    public int DailyGoals_LifetimeCompletedTotal
    {
        get => Goals.lifetimeCompletedTotal;
        set => SaveCloud(Goals.lifetimeCompletedTotal = value);
    }

    [AllowNull]
    public List<int> DailyGoals_ReachedDays
    {
        get => Goals.reachedDays;
        set => SaveCloud(Goals.reachedDays = value ?? []);
    }

    [AllowNull]
    public List<int> DailyGoals_PaidDays
    {
        get => Goals.paidDays;
        set => SaveCloud(Goals.paidDays = value ?? []);
    }
    public bool IsDailyGoalFTUECompleted
    {
        get => Goals.isFTUECompleted;
        set => SaveCloud(Goals.isFTUECompleted = value);
    }
    public bool IsDailyGoalSplashFTUECompleted
    {
        get => Goals.isSplashFTUECompleted;
        set => SaveCloud(Goals.isSplashFTUECompleted = value);
    }

    [AllowNull]
    public List<int> DailyGoals_PerTaskProgress
    {
        get => Goals.perTaskProgress;
        set => SaveCloud(Goals.perTaskProgress = value ?? []);
    }

    public int SessionCount
    {
        get => Player.sessionCount;
        set => SaveCloud(Player.sessionCount = value);
    }
    public int TotalLevelCompleted
    {
        get => Player.totalLevelCompleted;
        set => SaveCloud(Player.totalLevelCompleted = value);
    }
    public int TotalAttempts
    {
        get => Player.totalAttempts;
        set => SaveCloud(Player.totalAttempts = value);
    }
    public int HintUsed
    {
        get => Player.hintUsed;
        set => SaveCloud(Player.hintUsed = value);
    }
    public int WinStreak
    {
        get => Player.winStreak;
        set => SaveCloud(Player.winStreak = value);
    }
    public List<int> WinStreaksThreshold
    {
        get => Player.winStreaksThreshold;
        set => SaveCloud(Player.winStreaksThreshold = value);
    }

    public int InterstitialAdCount
    {
        get => Ads.interstitialAdCount;
        set => SaveCloud(Ads.interstitialAdCount = value);
    }
    public int RewardedAdCount
    {
        get => Ads.rewardedAdCount;
        set => SaveCloud(Ads.rewardedAdCount = value);
    }
    public int BannerAdCount
    {
        get => Ads.bannerAdCount;
        set => SaveCloud(Ads.bannerAdCount = value);
    }
    public long InterstitialRevenue
    {
        get => Ads.interstitialRevenue;
        set => SaveCloud(Ads.interstitialRevenue = value);
    }
    public long RewardedRevenue
    {
        get => Ads.rewardedRevenue;
        set => SaveCloud(Ads.rewardedRevenue = value);
    }
    public long BannerRevenue
    {
        get => Ads.bannerRevenue;
        set => SaveCloud(Ads.bannerRevenue = value);
    }

    public DateTime NoAdsEndTime
    {
        get => Game.NoAdsEndTime;
        set => SetNoAdsPeriod(NoAdsPurchasedTime, value);
    }
    public DateTime NoAdsPurchasedTime
    {
        get => Game.NoAdsPurchasedTime;
        set => SetNoAdsPeriod(value, NoAdsEndTime);
    }
    public NoAdsType LastNoAdsType
    {
        get => Game.lastNoAdsType;
        set => SaveCloud(Game.lastNoAdsType = value);
    }
    public DateTime InstallTime
    {
        get => Game.InstallTime;
        set => SaveCloud(Game.InstallTime = value);
    }
    public DateTime LastPlayedDate
    {
        get => Game.LastPlayedDate;
        set => SaveCloud(Game.LastPlayedDate = value);
    }
    public int GameDays
    {
        get => Game.gameDays;
        set => SaveCloud(Game.gameDays = value);
    }

    /// <summary>
    /// The total playtime in seconds. It changes constantly, so it is only saved together with other changes.
    /// </summary>
    public long Playtime
    {
        get => Game.playtime;
        set => Game.playtime = value;
    }

    public int PurchaseCount
    {
        get => Purchases.purchaseCount;
        set => SaveCloud(Purchases.purchaseCount = value);
    }
    public int PurchaseCountNoAds
    {
        get => Purchases.purchaseCountNoAds;
        set => SaveCloud(Purchases.purchaseCountNoAds = value);
    }
    public DateTime LastPurchaseTime
    {
        get => Purchases.LastPurchasedTime;
        set => SaveCloud(Purchases.LastPurchasedTime = value);
    }
    public string LastPurchasedProductId
    {
        get => Purchases.LastPurchasedProductId;
        set => SaveCloud(Purchases.LastPurchasedProductId = value);
    }
    public long LastPurchasedPrice
    {
        get => Purchases.lastPurchasedPrice;
        set => SaveCloud(Purchases.lastPurchasedPrice = value);
    }
    public string LastPurchasedCurrencyCode
    {
        get => Purchases.lastPurchasedCurrencyCode;
        set => SaveCloud(Purchases.lastPurchasedCurrencyCode = value);
    }
    public long HighestPurchasedPrice
    {
        get => Purchases.highestPurchasedPrice;
        set => SaveCloud(Purchases.highestPurchasedPrice = value);
    }
    public string HighestPurchasedProductId
    {
        get => Purchases.highestPurchasedProductId;
        set => SaveCloud(Purchases.highestPurchasedProductId = value);
    }
    public long RevenueTotal
    {
        get => Purchases.revenueTotal;
        set => SaveCloud(Purchases.revenueTotal = value);
    }
    public long RevenueNoAdsTotal
    {
        get => Purchases.revenueNoAdsTotal;
        set => SaveCloud(Purchases.revenueNoAdsTotal = value);
    }
    public string LastTransactionId
    {
        get => Purchases.lastTransactionId;
        set => SaveCloud(Purchases.lastTransactionId = value);
    }

    /// <summary>
    /// Removes the pending reward of an ad, so that the caller can grant it in the same write. Returns false if the
    /// player already received this reward.
    /// </summary>
    public bool TryClaimReward(string id)
    {
        PendingReward = new();
        if (id.Length == 0 || id == Ads.lastRewardId)
        {
            return false;
        }

        SaveCloud(Ads.lastRewardId = id);
        return true;
    }

    /// <summary>Whether this store order was already delivered.</summary>
    public bool HasTransaction(string transactionId) => Purchases.HasTransaction(transactionId);

    public void RememberTransaction(string transactionId)
    {
        Purchases.AddTransaction(transactionId);
        SyncCloud();
    }

    public int CoinEconomy_TotalCoinsEarned
    {
        get => Cloud.coinEconomy.totalCoinsEarned;
        set => SaveCloud(Cloud.coinEconomy.totalCoinsEarned = value);
    }
    public int CoinEconomy_TotalCoinsSpent
    {
        get => Cloud.coinEconomy.totalCoinsSpent;
        set => SaveCloud(Cloud.coinEconomy.totalCoinsSpent = value);
    }
    public int CoinEconomy_CoinPacksPurchased
    {
        get => Cloud.coinEconomy.coinPacksPurchased;
        set => SaveCloud(Cloud.coinEconomy.coinPacksPurchased = value);
    }

    // Features change the following records directly and then save them. The records are null until the save is loaded.
    public AdGraceSaveData? AdGrace => CloudSaveConfig?.adGrace;
    public DailyGoalsSaveState? DailyGoals => CloudSaveConfig?.dailyGoals;
    public DailyChallengeSaveData? DailyChallenges => CloudSaveConfig?.dailyChallenges;
    public WelcomeBackSaveData? WelcomeBack => CloudSaveConfig?.welcomeBack;
    public GiftMilestoneSaveData? GiftMilestone => CloudSaveConfig?.giftMilestone;
    public ProgressBarGiftSaveData? ProgressBarGift => CloudSaveConfig?.progressBarGift;
    public SeasonEventSaveData? SeasonEvent => CloudSaveConfig?.seasonEvent;

    [AllowNull]
    public HolidayOfferSaveData HolidayOfferData
    {
        get => Cloud.holidayOffer;
        set => SaveCloud(Cloud.holidayOffer = value ?? new());
    }

    /// <summary>Whether this is the player's first session, as far as this device knows.</summary>
    public bool IsFirstSession => LocalSaveConfig?.playerStatistics.sessionCount < 2;
}
