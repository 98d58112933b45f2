namespace Lexora.CoinEconomy;

/// <summary>Lifetime coin totals, kept in the save only.</summary>
public sealed class CoinEconomyCloudData
{
    /// <summary>Unused.</summary>
    public int totalCoinsEarned;

    /// <summary>Unused.</summary>
    public int totalCoinsSpent;

    /// <summary>Unused.</summary>
    public int coinPacksPurchased;
}
