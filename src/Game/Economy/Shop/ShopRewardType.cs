namespace Lexora.Configs;

/// <summary>What a shop reward gives.</summary>
public enum ShopRewardType
{
    Hints,
    NoAds,
    Coins,
}
