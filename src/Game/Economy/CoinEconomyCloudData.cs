namespace Lexora.CoinEconomy;

/// <summary>Lifetime coin totals, kept in the save only.</summary>
public sealed class CoinEconomyCloudData
{
    [Unused]
    public int totalCoinsEarned;

    [Unused]
    public int totalCoinsSpent;

    [Unused]
    public int coinPacksPurchased;
}
