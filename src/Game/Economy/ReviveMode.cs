namespace Lexora.CoinEconomy;

/// <summary>What more moves can be had for.</summary>
public enum ReviveMode
{
    CoinsOrAd = 1,
    CoinsOnly,
    AdOnly,
}
