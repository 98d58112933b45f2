namespace Lexora.Configs;

/// <summary>A reward of a shop item: a number of hints, ad-free days or coins.</summary>
public sealed class ShopRewardConfig
{
    public ShopRewardType type;
    public int value;
}
