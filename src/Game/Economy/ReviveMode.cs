namespace Lexora.CoinEconomy;

/// <summary>The ways in which players can pay for extra moves.</summary>
public enum ReviveMode
{
    CoinsOrAd = 1,
    CoinsOnly,
    AdOnly,
}
