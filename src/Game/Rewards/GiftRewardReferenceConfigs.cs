namespace Lexora.Configs;

/// <summary>The pictures of the rewards: each is one of the game's own by its name, or an emoji.</summary>
public sealed class GiftRewardReferenceConfigs : AbstractConfig
{
    public List<GiftRewardIconData> rewardIcons =
    [
        .. Enum.GetValues<RewardType>()
            .Select(static type => new GiftRewardIconData { RewardType = type, Icon = RewardKind.Of(type).Picture }),
    ];

    public string? GetIconForReward(RewardType rewardType) =>
        rewardIcons.Find(entry => entry.RewardType == rewardType)?.Icon;
}
