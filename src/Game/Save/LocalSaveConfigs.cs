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

    [Unused]
    public int emojiLegacyNormalLevel;

    [Unused]
    public bool emojiFeatureSeen;

    [Unused]
    public int emojiKnownTotalEmojiLevels;

    [MergeRule(SkipsLocalMerge = true)]
    public BoardState boardState = new();

    [MergeRule(SkipsLocalMerge = true)]
    public BoardState boardSetAside = new();

    [MergeRule(SkipsLocalMerge = true)]
    public BoardState seasonEventBoardState = new();

    [MergeRule(SkipsLocalMerge = true)]
    public BoardState dailyChallengeBoardState = new();
    public SettingsState settingsState = new();
    public NotificationState notificationState = new();

    /// <summary>Of the main game and the season event.</summary>
    public LevelStatistics levelStatistics = new();

    public LevelStatistics dailyChallengeLevelStats = new();

    [MergeRule(With = nameof(CloudSaveConfigs.coinEconomy), HasOwnCopy = true)]
    [Unused]
    public CoinEconomyCloudData coinEconomyCloud = new();
    public CoinEconomyLocalData coinEconomyLocal = new();
    public BonusLevelSaveData bonusLevels = new();
    public PendingPurchases owedPurchases = new();
    public PendingReward owedReward = new();
    public NoAdsClockTracker noAdsMemory = new();
    public string userId = "";

    /// <summary>The name by which this device counts its changes, by chance.</summary>
    public string device = "";

    /// <summary>Whether the cloud was asked to take a change by this name, and has not said yet that it did.</summary>
    public bool isDeviceInDoubt;

    public LocalSaveConfigs() => ConfigID = "LocalSave";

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

        return MergeShared(local);
    }

    /// <summary>Backs the cloud record up.</summary>
    public bool MergeFromCloud(CloudSaveConfigs cloudData, bool cloudHasProgress) => MergeShared(cloudData);

    public void ResetToDefault()
    {
        currentLevel = 1;
        (boardState, boardSetAside, seasonEventBoardState, dailyChallengeBoardState) = (new(), new(), new(), new());
        notificationState = new();
        settingsState = new();
    }

    /// <summary>Starts anew, and forgets everything else that the game keeps on the device.</summary>
    public override void DeleteSave()
    {
        FieldMerge.Reset(
            this,
            nameof(ConfigID),
            nameof(saveVersion),
            nameof(saveTime),
            nameof(userId),
            nameof(device),
            nameof(isDeviceInDoubt),
            nameof(playerData)
        );
        KeyValueStore.Current.DeleteAll();
        KeyValueStore.Current.Flush();
    }
}
