namespace Lexora.CoinEconomy;

/// <summary>The coins of all time.</summary>
public sealed class CoinEconomyCloudData
{
    /// <summary>Nobody writes it.</summary>
    public int totalCoinsEarned;

    /// <summary>Nobody writes it.</summary>
    public int totalCoinsSpent;

    /// <summary>Nobody writes it.</summary>
    public int coinPacksPurchased;
}
