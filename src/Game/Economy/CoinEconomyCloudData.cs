namespace Lexora.CoinEconomy;

/// <summary>The coins of all time.</summary>
public sealed class CoinEconomyCloudData
{
    [Unused]
    public int totalCoinsEarned;

    [Unused]
    public int totalCoinsSpent;

    [Unused]
    public int coinPacksPurchased;
}
