namespace Lexora.CoinEconomy;

/// <summary>How players can pay for extra moves.</summary>
public enum ReviveMode
{
    CoinsOrAd = 1,
    CoinsOnly,
    AdOnly,
}
