namespace Lexora.Configs;

/// <summary>What a player can do when the moves of a level run out.</summary>
public sealed class EnergySystemSettings : AbstractConfig
{
    /// <summary>Not 0: each further advert in one attempt brings more moves than the last.</summary>
    public int extraEnergyIncrease;

    public int maxRewarded = 2;

    /// <summary>Minutes until the adverts are full again.</summary>
    public int maxResetTime = 1440;

    /// <summary>Not 0: moves can be bought with coins.</summary>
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
