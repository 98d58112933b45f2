namespace Lexora.Configs;

/// <summary>
/// The save record that stays on the device: the boards in play, the settings and a copy of all that the cloud record
/// holds, so that nothing is lost without the backend.
/// </summary>
public sealed class LocalSaveConfigs : SharedSaveConfig
{
    public int loopBaseTotalNormalLevels;
    public int loopNewContentShift;

    /// <summary>The language of the levels that the two are about.</summary>
    public string loopLanguage = Locally.DefaultLanguage;

    public int emojiLegacyNormalLevel;
    public bool emojiFeatureSeen;
    public int emojiKnownTotalEmojiLevels;
    public BoardState boardState = new();
    public BoardState seasonEventBoardState = new();
    public BoardState dailyChallengeBoardState = new();
    public SettingsState settingsState = new();
    public NotificationState notificationState = new();

    /// <summary>Of the main game and the season event.</summary>
    public LevelStatistics levelStatistics = new();

    public LevelStatistics dailyChallengeLevelStats = new();
    public CoinEconomyCloudData coinEconomyCloud = new();
    public CoinEconomyLocalData coinEconomyLocal = new();
    public BonusLevelSaveData bonusLevels = new();
    public string userId = "";

    public LocalSaveConfigs() => ConfigID = "LocalSave";

    protected override CoinEconomyCloudData CoinTotals => coinEconomyCloud;

    public override bool MergeFrom(SaveConfig? otherConfig, bool cloudHasProgress)
    {
        if (otherConfig is CloudSaveConfigs cloud)
        {
            return MergeFromCloud(cloud, false);
        }

        if (otherConfig is not LocalSaveConfigs local)
        {
            return false;
        }

        FixSaveVersion(local);
        if (local.userId.Length > 0)
        {
            userId = local.userId;
        }

        MergeFeatures(local);
        MergeEach(
            () => levelStatistics.Merge(local.levelStatistics),
            () => dailyChallengeLevelStats.Merge(local.dailyChallengeLevelStats),
            () => settingsState.Merge(local.settingsState),
            () => notificationState.Merge(local.notificationState),
            () => coinEconomyLocal.Merge(local.coinEconomyLocal),
            () => bonusLevels.Merge(local.bonusLevels));
        return RaiseLevel(local);
    }

    /// <summary>Backs the cloud record up: mostly by holding its very objects, so that a change to them is in both at once.</summary>
    public bool MergeFromCloud(CloudSaveConfigs cloudData, bool cloudHasProgress)
    {
        playerStatistics = cloudData.playerStatistics;
        ftueStatus = cloudData.ftueStatus;
        adStatistics = cloudData.adStatistics;
        playerInventoryData = cloudData.playerInventoryData;
        gameStatistics = cloudData.gameStatistics;
        purchaseStatistics = cloudData.purchaseStatistics;
        dailyGoals = cloudData.dailyGoals;
        dailyChallenges = cloudData.dailyChallenges;
        welcomeBack = cloudData.welcomeBack;
        adGrace = cloudData.adGrace;

        // A merge would bring back a tag that was seen, or an event that another one has replaced.
        progressBarGift = cloudData.progressBarGift;
        seasonEvent = cloudData.seasonEvent;

        MergeEach(
            () => coinEconomyCloud.Merge(cloudData.coinEconomy),
            () => holidayOffer.Merge(cloudData.holidayOffer),
            () => giftMilestone.Merge(cloudData.giftMilestone),
            () => playerData.Merge(cloudData.playerData));
        return RaiseLevel(cloudData);
    }

    public void ResetToDefault()
    {
        currentLevel = 1;
        (boardState, seasonEventBoardState, dailyChallengeBoardState) = (new(), new(), new());
        notificationState = new();
        settingsState = new();
    }

    /// <summary>Starts anew, and forgets everything else that the game keeps on the device.</summary>
    public override void DeleteSave()
    {
        FieldMerge.Reset(this, nameof(ConfigID), nameof(saveVersion), nameof(saveTime), nameof(userId), nameof(playerData));
        KeyValueStore.Current.DeleteAll();
        KeyValueStore.Current.Flush();
    }
}
