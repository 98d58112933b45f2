namespace Lexora.CoinEconomy;

/// <summary>Lifetime coin totals. Unused, but part of the save format.</summary>
public sealed class CoinEconomyCloudData
{
    [Unused]
    public int totalCoinsEarned;

    [Unused]
    public int totalCoinsSpent;

    [Unused]
    public int coinPacksPurchased;
}
