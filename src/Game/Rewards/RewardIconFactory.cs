namespace Lexora.UI;

/// <summary>The pictures that stand for rewards, by their names; an empty one where the settings have none.</summary>
public static class RewardIconFactory
{
    public static string GetIconForReward(RewardType rewardType) =>
        ConfigController.Instance.GetConfig<GiftRewardReferenceConfigs>().GetIconForReward(rewardType) ?? "";

    public static string GetIconForReward(ShopRewardType rewardType) =>
        GetIconForReward(ShopRewardKind.Of(rewardType).Gift);
}
