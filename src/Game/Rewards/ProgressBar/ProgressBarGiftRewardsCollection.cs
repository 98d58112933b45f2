namespace Lexora.GiftProgressBar;

/// <summary>A row of the remote table with the rewards of the progress bar's steps.</summary>
public sealed class ProgressBarGiftRewardRawItem
{
    public int rewardID;
    public string rewardType = "";
    public int amount;
}

/// <summary>Rewards of one step of the progress bar. Ad-free time is in minutes.</summary>
public sealed class ProgressBarGiftRewardsConfig
{
    public int rewardID;
    public List<Reward> rewards = [];
}

/// <summary>Rewards of all steps of the progress bar.</summary>
public sealed class ProgressBarGiftRewardsCollection : AbstractConfig
{
    public List<ProgressBarGiftRewardsConfig> rewards = [];

    public override void ApplyJson(string json) =>
        ApplyTable<ProgressBarGiftRewardRawItem>(json, rows =>
            rewards = RewardTable.Group(
                nameof(ProgressBarGiftRewardsCollection),
                "id",
                rows,
                static row => (row.rewardID, row.rewardType, row.amount),
                static (id, rewards) => new ProgressBarGiftRewardsConfig { rewardID = id, rewards = rewards }
            )
        );

    public bool TryGetRewards(int id, out List<Reward> rewards) =>
        (rewards = this.rewards.Find(step => step.rewardID == id)?.rewards ?? []).Count > 0;

    public override string GetSheetData() =>
        RewardTable.Lines(rewards.Select(static gift => (gift.rewardID, gift.rewards)));
}
