namespace Lexora.Rewards;

/// <summary>The type of a reward.</summary>
public enum RewardType
{
    Hints,
    NoAds,
    Coins,
}
