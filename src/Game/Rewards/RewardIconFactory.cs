namespace Lexora.UI;

/// <summary>The pictures that stand for rewards.</summary>
public static class RewardIconFactory
{
    private static GiftRewardReferenceConfigs References => ConfigController.ConfigNullChecker(ref field);

    /// <summary>The name of the picture; none where the settings have none.</summary>
    public static string? GetIconForReward(RewardType rewardType) => References.GetIconForReward(rewardType);
}
