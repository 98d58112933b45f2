namespace Lexora.UI;

/// <summary>Returns the icon name for a reward type, or an empty string if the settings have none.</summary>
public static class RewardIconFactory
{
    public static string GetIconForReward(RewardType rewardType) =>
        ConfigController.Instance.GetConfig<GiftRewardReferenceConfigs>().GetIconForReward(rewardType) ?? "";

    public static string GetIconForReward(ShopRewardType rewardType) =>
        GetIconForReward(ShopRewardKind.Of(rewardType).Gift);
}
