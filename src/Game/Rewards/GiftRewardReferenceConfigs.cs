namespace Lexora.Configs;

/// <summary>The pictures of the rewards.</summary>
public sealed class GiftRewardReferenceConfigs : AbstractConfig
{
    public List<GiftRewardIconData> rewardIcons = [];

    public string? GetIconForReward(RewardType rewardType) => rewardIcons.Find(entry => entry.RewardType == rewardType)?.Icon;
}
