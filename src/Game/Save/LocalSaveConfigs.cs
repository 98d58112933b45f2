namespace Lexora.Configs;

/// <summary>
/// The save record on the device. It contains the boards in play, the settings and all data of the cloud record, so
/// that no progress is lost without the backend.
/// </summary>
public sealed class LocalSaveConfigs : SharedSaveConfig
{
    public int loopBaseTotalNormalLevels;
    public int loopNewContentShift;

    /// <summary>
    /// The language of the levels that <see cref="loopBaseTotalNormalLevels"/> and <see cref="loopNewContentShift"/>
    /// refer to.
    /// </summary>
    public string loopLanguage = Locally.DefaultLanguage;

    /// <summary>The same two values for languages that the player has used before.</summary>
    public List<SavedLevelLoop> loopsOfOtherLanguages = [];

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

    /// <summary>Statistics of the level in play in the main game or the season event.</summary>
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

    /// <summary>
    /// Random name of this device, under which its changes are counted in <see cref="PlayerInventoryData.changes"/>.
    /// </summary>
    public string device = "";

    /// <summary>
    /// Whether another device with a copy of this data folder may also be using the name in <see cref="device"/>. True
    /// from the first change that is counted under this name until the cloud has confirmed the change.
    /// </summary>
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

    /// <summary>Copies the cloud record's progress to this record.</summary>
    public bool MergeFromCloud(CloudSaveConfigs cloudData, bool cloudHasProgress) => MergeShared(cloudData);

    [Unused]
    public void ResetToDefault()
    {
        currentLevel = 1;
        boardState = new();
        boardSetAside = new();
        seasonEventBoardState = new();
        dailyChallengeBoardState = new();
        notificationState = new();
        settingsState = new();
    }

    /// <summary>Resets the player's progress, and deletes everything else in <see cref="KeyValueStore"/>.</summary>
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
