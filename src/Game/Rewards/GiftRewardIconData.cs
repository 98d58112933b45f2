namespace Lexora.Configs;

/// <summary>The name of the picture that stands for a kind of reward.</summary>
public sealed class GiftRewardIconData
{
    public RewardType RewardType;
    public string Icon = "";
}
