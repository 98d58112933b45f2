namespace Lexora.CoinEconomy;

/// <summary>Sells hints for coins.</summary>
public sealed class HintPurchaseController : Component
{
    /// <summary>The price in coins.</summary>
    public int GetHintCost() => 0;
}
