using System.Diagnostics.CodeAnalysis;

namespace Vex.Save;

/// <content>Values in the cloud record, which is synced between the player's devices.</content>
public partial class PlayerSave
{
    public int CurrentLevel
    {
        get => Cloud.currentLevel;
        set => SaveToCloud(Cloud.currentLevel = value);
    }
    public string SegmentName
    {
        get => Cloud.playerData.SegmentName;
        set => SaveToCloud(Cloud.playerData.SegmentName = value);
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
        set => SaveToCloud(Tutorial.isIntroCompleted = value);
    }
    public bool IsCategoryCompleted
    {
        get => Tutorial.isCategoryCompleted;
        set => SaveToCloud(Tutorial.isCategoryCompleted = value);
    }
    public bool IsMergeCompleted
    {
        get => Tutorial.isMergeCompleted;
        set => SaveToCloud(Tutorial.isMergeCompleted = value);
    }
    public bool IsContinueLevelCompleted
    {
        get => Tutorial.isContinueLevelCompleted;
        set => SaveToCloud(Tutorial.isContinueLevelCompleted = value);
    }
    public bool IsHintCompleted
    {
        get => Tutorial.isHintCompleted;
        set => SaveToCloud(Tutorial.isHintCompleted = value);
    }
    public bool IsHardModeCompleted
    {
        get => Tutorial.isHardModeCompleted;
        set => SaveToCloud(Tutorial.isHardModeCompleted = value);
    }
    public bool IsExtraCategoryCompleted
    {
        get => Tutorial.isExtraCategoryCompleted;
        set => SaveToCloud(Tutorial.isExtraCategoryCompleted = value);
    }
    public bool IsColorLevelCompleted
    {
        get => Tutorial.isColorLevelCompleted;
        set => SaveToCloud(Tutorial.isColorLevelCompleted = value);
    }
    public bool IsColorLevelSplashShown
    {
        get => Tutorial.isColorLevelSplashShown;
        set => SaveToCloud(Tutorial.isColorLevelSplashShown = value);
    }
    public bool IsFirstOutOfMovesCompleted
    {
        get => Tutorial.isFirstOutOfMovesCompleted;
        set => SaveToCloud(Tutorial.isFirstOutOfMovesCompleted = value);
    }
    public bool IsEnergyFTUECompleted
    {
        get => Tutorial.isEnergyFTUECompleted;
        set => SaveToCloud(Tutorial.isEnergyFTUECompleted = value);
    }
    public bool IsGluedTilesFTUECompleted
    {
        get => Tutorial.isGluedTilesFTUECompleted;
        set => SaveToCloud(Tutorial.isGluedTilesFTUECompleted = value);
    }
    public bool IsScrewdriverFTUECompleted
    {
        get => Tutorial.isScrewdriverFTUECompleted;
        set => SaveToCloud(Tutorial.isScrewdriverFTUECompleted = value);
    }

    public int DailyGoals_CurrentSegmentId
    {
        get => Goals.currentSegmentId;
        set => SaveToCloud(Goals.currentSegmentId = value);
    }
    public int DailyGoals_LastDayKey
    {
        get => Goals.lastDayKey;
        set => SaveToCloud(Goals.lastDayKey = value);
    }
    public int DailyGoals_CompletedCount
    {
        get => Goals.completedCount;
        set => SaveToCloud(Goals.completedCount = value);
    }
    public bool DailyGoals_RewardClaimed
    {
        get => Goals.rewardClaimed;
        set => SaveToCloud(Goals.rewardClaimed = value);
    }
    public int DailyGoals_SuccessStreakDays
    {
        get => Goals.successStreakDays;
        set => SaveToCloud(Goals.successStreakDays = value);
    }
    public int DailyGoals_FailureStreakDays
    {
        get => Goals.failureStreakDays;
        set => SaveToCloud(Goals.failureStreakDays = value);
    }
    public int DailyGoals_UnlockDayKey
    {
        get => Goals.unlockDayKey;
        set => SaveToCloud(Goals.unlockDayKey = value);
    }
    public int DailyGoals_LoggedInDaysSinceUnlock
    {
        get => Goals.loggedInDaysSinceUnlock;
        set => SaveToCloud(Goals.loggedInDaysSinceUnlock = value);
    }
    public int DailyGoals_LifetimeCompletedTotal
    {
        get => Goals.lifetimeCompletedTotal;
        set => SaveToCloud(Goals.lifetimeCompletedTotal = value);
    }

    [AllowNull]
    public List<int> DailyGoals_ReachedDays
    {
        get => Goals.reachedDays;
        set => SaveToCloud(Goals.reachedDays = value ?? []);
    }

    [AllowNull]
    public List<int> DailyGoals_PaidDays
    {
        get => Goals.paidDays;
        set => SaveToCloud(Goals.paidDays = value ?? []);
    }
    public bool IsDailyGoalFTUECompleted
    {
        get => Goals.isFTUECompleted;
        set => SaveToCloud(Goals.isFTUECompleted = value);
    }
    public bool IsDailyGoalSplashFTUECompleted
    {
        get => Goals.isSplashFTUECompleted;
        set => SaveToCloud(Goals.isSplashFTUECompleted = value);
    }

    [AllowNull]
    public List<int> DailyGoals_PerTaskProgress
    {
        get => Goals.perTaskProgress;
        set => SaveToCloud(Goals.perTaskProgress = value ?? []);
    }

    public int SessionCount
    {
        get => Player.sessionCount;
        set => SaveToCloud(Player.sessionCount = value);
    }
    public int TotalLevelCompleted
    {
        get => Player.totalLevelCompleted;
        set => SaveToCloud(Player.totalLevelCompleted = value);
    }
    public int TotalAttempts
    {
        get => Player.totalAttempts;
        set => SaveToCloud(Player.totalAttempts = value);
    }
    public int HintUsed
    {
        get => Player.hintUsed;
        set => SaveToCloud(Player.hintUsed = value);
    }
    public int WinStreak
    {
        get => Player.winStreak;
        set => SaveToCloud(Player.winStreak = value);
    }
    public List<int> WinStreaksThreshold
    {
        get => Player.winStreaksThreshold;
        set => SaveToCloud(Player.winStreaksThreshold = value);
    }

    public int InterstitialAdCount
    {
        get => Ads.interstitialAdCount;
        set => SaveToCloud(Ads.interstitialAdCount = value);
    }
    public int RewardedAdCount
    {
        get => Ads.rewardedAdCount;
        set => SaveToCloud(Ads.rewardedAdCount = value);
    }
    public int BannerAdCount
    {
        get => Ads.bannerAdCount;
        set => SaveToCloud(Ads.bannerAdCount = value);
    }
    public long InterstitialRevenue
    {
        get => Ads.interstitialRevenue;
        set => SaveToCloud(Ads.interstitialRevenue = value);
    }
    public long RewardedRevenue
    {
        get => Ads.rewardedRevenue;
        set => SaveToCloud(Ads.rewardedRevenue = value);
    }
    public long BannerRevenue
    {
        get => Ads.bannerRevenue;
        set => SaveToCloud(Ads.bannerRevenue = value);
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
        set => SaveToCloud(Game.lastNoAdsType = value);
    }
    public DateTime InstallTime
    {
        get => Game.InstallTime;
        set => SaveToCloud(Game.InstallTime = value);
    }
    public DateTime LastPlayedDate
    {
        get => Game.LastPlayedDate;
        set => SaveToCloud(Game.LastPlayedDate = value);
    }
    public int GameDays
    {
        get => Game.gameDays;
        set => SaveToCloud(Game.gameDays = value);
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
        set => SaveToCloud(Purchases.purchaseCount = value);
    }
    public int PurchaseCountNoAds
    {
        get => Purchases.purchaseCountNoAds;
        set => SaveToCloud(Purchases.purchaseCountNoAds = value);
    }
    public DateTime LastPurchaseTime
    {
        get => Purchases.LastPurchasedTime;
        set => SaveToCloud(Purchases.LastPurchasedTime = value);
    }
    public string LastPurchasedProductId
    {
        get => Purchases.LastPurchasedProductId;
        set => SaveToCloud(Purchases.LastPurchasedProductId = value);
    }
    public long LastPurchasedPrice
    {
        get => Purchases.lastPurchasedPrice;
        set => SaveToCloud(Purchases.lastPurchasedPrice = value);
    }
    public string LastPurchasedCurrencyCode
    {
        get => Purchases.lastPurchasedCurrencyCode;
        set => SaveToCloud(Purchases.lastPurchasedCurrencyCode = value);
    }
    public long HighestPurchasedPrice
    {
        get => Purchases.highestPurchasedPrice;
        set => SaveToCloud(Purchases.highestPurchasedPrice = value);
    }
    public string HighestPurchasedProductId
    {
        get => Purchases.highestPurchasedProductId;
        set => SaveToCloud(Purchases.highestPurchasedProductId = value);
    }
    public long RevenueTotal
    {
        get => Purchases.revenueTotal;
        set => SaveToCloud(Purchases.revenueTotal = value);
    }
    public long RevenueNoAdsTotal
    {
        get => Purchases.revenueNoAdsTotal;
        set => SaveToCloud(Purchases.revenueNoAdsTotal = value);
    }
    public string LastTransactionId
    {
        get => Purchases.lastTransactionId;
        set => SaveToCloud(Purchases.lastTransactionId = value);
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

        SaveToCloud(Ads.lastRewardId = id);
        return true;
    }

    /// <summary>Whether this store order was already delivered.</summary>
    public bool HasTransaction(string transactionId) => Purchases.HasTransaction(transactionId);

    public void RememberTransaction(string transactionId)
    {
        Purchases.AddTransaction(transactionId);
        SaveToCloud();
    }

    public int CoinEconomy_TotalCoinsEarned
    {
        get => Cloud.coinEconomy.totalCoinsEarned;
        set => SaveToCloud(Cloud.coinEconomy.totalCoinsEarned = value);
    }
    public int CoinEconomy_TotalCoinsSpent
    {
        get => Cloud.coinEconomy.totalCoinsSpent;
        set => SaveToCloud(Cloud.coinEconomy.totalCoinsSpent = value);
    }
    public int CoinEconomy_CoinPacksPurchased
    {
        get => Cloud.coinEconomy.coinPacksPurchased;
        set => SaveToCloud(Cloud.coinEconomy.coinPacksPurchased = value);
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
        set => SaveToCloud(Cloud.holidayOffer = value ?? new());
    }

    /// <summary>Whether this is the player's first session, as far as this device knows.</summary>
    [Unused]
    public bool IsFirstSession => LocalSaveConfig?.playerStatistics.sessionCount < 2;
}
