/*
 * Turns a flat table, in which each row holds one reward, into one entry per milestone. ApplyJson
 * groups the rows by milestoneId, so a milestone with two rewards takes two rows, and GetSheetData
 * turns the grouped entries back into text.
 */
namespace Lexora.Rewards;

/// <summary>A row of the remote table with the milestone rewards.</summary>
public sealed class GiftMilestoneRewardRawItem
{
    public int milestoneId;
    public string rewardType = "";
    public int amount;
}

/// <summary>Rewards of a milestone. Ad-free time is in minutes.</summary>
public sealed class GiftMilestoneRewardsConfig
{
    public int milestoneID;
    public List<Reward> rewards = [];
}

/// <summary>Rewards of all milestones.</summary>
public sealed class GiftMilestoneRewardsCollection : AbstractConfig
{
    public List<GiftMilestoneRewardsConfig> rewards = [];

    public IReadOnlyList<GiftMilestoneRewardsConfig> Rewards => rewards;

    /// <summary>
    /// Assigns a new list instead of changing the current one, so a list read from Rewards earlier
    /// keeps the old entries.
    /// </summary>
    public override void ApplyJson(string json) =>
        ApplyTable<GiftMilestoneRewardRawItem>(json, rows =>
            rewards = RewardTable.Group(
                nameof(GiftMilestoneRewardsCollection),
                "milestoneId",
                rows,
                static row => (row.milestoneId, row.rewardType, row.amount),
                static (id, rewards) => new GiftMilestoneRewardsConfig { milestoneID = id, rewards = rewards }
            )
        );

    public override string GetSheetData() =>
        RewardTable.Lines(rewards.Select(static gift => (gift.milestoneID, gift.rewards)));
}
