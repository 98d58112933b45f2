namespace Lexora.UI;

/// <summary>The pictures that stand for rewards.</summary>
public static class RewardIconFactory
{
    /// <summary>The name of the picture; none where the settings have none.</summary>
    public static string? GetIconForReward(RewardType rewardType) =>
        ConfigController.Instance.GetConfig<GiftRewardReferenceConfigs>().GetIconForReward(rewardType);
}
