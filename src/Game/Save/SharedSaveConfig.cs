namespace Lexora.Configs;

/// <summary>The progress that follows a player everywhere, and that both save records carry.</summary>
public abstract class SharedSaveConfig : SaveConfig
{
    public int currentLevel = 1;
    public PlayerInventoryData playerInventoryData = new();
    public PlayerStatistics playerStatistics = new();
    public AdStatistics adStatistics = new();
    public FTUEStatus ftueStatus = new();
    public GameStatistics gameStatistics = new();
    public PurchaseStatistics purchaseStatistics = new();
    public DailyGoalsSaveState dailyGoals = new();
    public DailyChallengeSaveData dailyChallenges = new();
    public SeasonEventSaveData seasonEvent = new();
    public WelcomeBackSaveData welcomeBack = new();
    public AdGraceSaveData adGrace = new();
    public HolidayOfferSaveData holidayOffer = new();
    public GiftMilestoneSaveData giftMilestone = new();
    public ProgressBarGiftSaveData progressBarGift = new();
    public PlayerData playerData = new();

    /// <summary>The coin totals, which the two records keep under different keys.</summary>
    protected abstract CoinEconomyCloudData CoinTotals { get; }

    /// <summary>Takes the higher level; true when it was the other's.</summary>
    protected bool RaiseLevel(SharedSaveConfig other)
    {
        var raised = other.currentLevel > currentLevel;
        currentLevel = Math.Max(currentLevel, other.currentLevel);
        return raised;
    }

    /// <summary>Merges what every meeting of two copies of one kind merges.</summary>
    protected void MergeFeatures(SharedSaveConfig other) => MergeEach(
        () => ftueStatus.Merge(other.ftueStatus),
        () => adStatistics.Merge(other.adStatistics),
        () => playerInventoryData.Merge(other.playerInventoryData),
        () => dailyGoals.Merge(other.dailyGoals),
        () => CoinTotals.Merge(other.CoinTotals),
        () => holidayOffer.Merge(other.holidayOffer),
        () => giftMilestone.Merge(other.giftMilestone),
        () => dailyChallenges.Merge(other.dailyChallenges),
        () => seasonEvent.Merge(other.seasonEvent),
        () => welcomeBack.Merge(other.welcomeBack),
        () => progressBarGift.Merge(other.progressBarGift),
        () => adGrace.Merge(other.adGrace));
}
