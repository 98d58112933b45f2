namespace Lexora.Configs;

/// <summary>One reward of a shop item: a number of hints, of days without ads or of coins.</summary>
public sealed class ShopRewardConfig
{
    public ShopRewardType type;
    public int value;
}
