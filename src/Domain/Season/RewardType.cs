namespace Lexora.Rewards;

/// <summary>What a reward gives.</summary>
public enum RewardType
{
    Hints,
    NoAds,
    Coins,
}
