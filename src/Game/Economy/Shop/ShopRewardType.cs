namespace Lexora.Configs;

/// <summary>Type of a shop reward.</summary>
public enum ShopRewardType
{
    Hints,
    NoAds,
    Coins,
}
