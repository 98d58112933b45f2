namespace Lexora.Configs;

/// <summary>Icons of the reward types. Each is the name of a built-in picture or an emoji.</summary>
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
