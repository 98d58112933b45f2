namespace Lexora.UI;

/// <summary>Finds the names of reward icons in the settings. The name is empty if a reward type has no icon.</summary>
public static class RewardIconFactory
{
    public static string GetIconForReward(RewardType rewardType) =>
        ConfigController.Instance.GetConfig<GiftRewardReferenceConfigs>().GetIconForReward(rewardType) ?? "";

    public static string GetIconForReward(ShopRewardType rewardType) =>
        GetIconForReward(ShopRewardKind.Of(rewardType).Gift);
}
