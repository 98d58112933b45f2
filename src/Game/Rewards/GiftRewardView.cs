namespace Lexora.UI;

/// <summary>Shows one reward of a gift: its picture and how much there is of it.</summary>
public sealed class GiftRewardView : Component
{
    public required IReadOnlyList<Picture> images { get; init; }

    public required VexMultipleTextLocally amountText { get; init; }

    private GiftRewardReferenceConfigs _giftRewardReferenceConfigs => ConfigController.ConfigNullChecker(ref field);

    public void Initialize(Reward? reward)
    {
        if (reward == null)
        {
            return;
        }

        var icon = _giftRewardReferenceConfigs.GetIconForReward(reward.type) ?? "";
        foreach (var image in images)
        {
            image.Name = icon;
        }

        amountText.SetTextByValue(AmountOf(reward.type, reward.amount));
    }

    private static string AmountOf(RewardType rewardType, int amount) => rewardType switch
    {
        RewardType.Hints or RewardType.Coins => amount.ToString(CultureInfo.InvariantCulture),
        RewardType.NoAds => TimeSpan.FromSeconds(amount).FromTimeSpanToString(),
        _ => throw new ArgumentOutOfRangeException(nameof(rewardType), rewardType, null),
    };
}
