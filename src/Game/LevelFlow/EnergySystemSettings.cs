namespace Lexora.Configs;

/// <summary>Settings of the offers to get more moves, for an ad or coins, when the player has none left.</summary>
public sealed class EnergySystemSettings : AbstractConfig
{
    /// <summary>If not 0, each ad that is watched in the same attempt gives more moves than the previous one.</summary>
    public int extraEnergyIncrease;

    public int maxRewarded = 2;

    /// <summary>Cooldown in minutes after the player has watched the maximum number of ads for more moves.</summary>
    public int maxResetTime = 1440;

    /// <summary>
    /// If not 0, the number of ads for more moves is limited even before the player has unlocked coins. Doesn't affect
    /// whether moves can be bought with coins.
    /// </summary>
    public int coinsPayment;

    [NonNegative]
    public int coinPrice = 500;

    public int lowEnergyThreshold = 5;

    public bool ExtraEnergyIncrease => extraEnergyIncrease != 0;
    public int MaxRewarded => maxRewarded;
    public int MaxResetTime => maxResetTime;
    public bool CoinsPayment => coinsPayment != 0;
    public int CoinPrice => coinPrice;
    public int LowEnergyThreshold => lowEnergyThreshold;
}
