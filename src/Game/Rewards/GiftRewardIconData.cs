namespace Lexora.Configs;

/// <summary>The icon of a reward type.</summary>
public sealed class GiftRewardIconData
{
    public RewardType RewardType;
    public string Icon = "";
}
