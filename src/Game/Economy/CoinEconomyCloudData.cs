namespace Lexora.CoinEconomy;

/// <summary>The coins of all time.</summary>
public sealed class CoinEconomyCloudData
{
    public int totalCoinsEarned;
    public int totalCoinsSpent;
    public int coinPacksPurchased;
}
