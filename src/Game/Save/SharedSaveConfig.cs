namespace Lexora.Configs;

/// <summary>
/// The progress that is synced between the player's devices. Both save records contain it. To save something new, add a
/// field here, or to <see cref="LocalSaveConfigs"/> if it should stay on the device.
/// </summary>
public abstract class SharedSaveConfig : SaveConfig
{
    public int currentLevel = 1;
    public PlayerInventoryData playerInventoryData = new();

    [MergeRule(SkipsLocalMerge = true)]
    public PlayerStatistics playerStatistics = new();
    public AdStatistics adStatistics = new();
    public FTUEStatus ftueStatus = new();

    [MergeRule(SkipsLocalMerge = true)]
    public GameStatistics gameStatistics = new();

    [MergeRule(SkipsLocalMerge = true)]
    public PurchaseStatistics purchaseStatistics = new();
    public DailyGoalsSaveState dailyGoals = new();
    public DailyChallengeSaveData dailyChallenges = new();
    public SeasonEventSaveData seasonEvent = new();
    public WelcomeBackSaveData welcomeBack = new();
    public AdGraceSaveData adGrace = new();

    [MergeRule(HasOwnCopy = true)]
    public HolidayOfferSaveData holidayOffer = new();

    [MergeRule(HasOwnCopy = true)]
    public GiftMilestoneSaveData giftMilestone = new();
    public ProgressBarGiftSaveData progressBarGift = new();

    [MergeRule(HasOwnCopy = true, SkipsLocalMerge = true)]
    public PlayerData playerData = new();

    public override void ApplyJson(string json)
    {
        base.ApplyJson(json);
        HandleInvalidValues([.. UnreadableValues, .. MissingValues]);
    }

    public override void TakeFrom(SaveConfig other)
    {
        var progress = (SharedSaveConfig)other;
        foreach (var part in MergeableRecord.GetShared(this, progress))
        {
            part.Share(this, progress);
        }

        currentLevel = progress.currentLevel;
    }

    /// <summary>
    /// Merges all parts that both records have in common, and keeps the higher level. Returns true if the other record
    /// had the higher level. If a part can't be merged, the exception leaves this record half merged.
    /// </summary>
    protected bool MergeShared(SharedSaveConfig other)
    {
        foreach (var part in MergeableRecord.GetShared(this, other))
        {
            part.Merge(this, other);
        }

        var hasRisen = other.currentLevel > currentLevel;
        currentLevel = Math.Max(currentLevel, other.currentLevel);
        return hasRisen;
    }

    /// <param name="values">Values that were lost. Each text starts with the path of the field.</param>
    protected void HandleInvalidValues(IReadOnlyList<string> values) =>
        playerInventoryData.HandleInvalidValues(
            values.Any(static value => value.StartsWith($"{nameof(playerInventoryData)}.", StringComparison.Ordinal))
        );
}
