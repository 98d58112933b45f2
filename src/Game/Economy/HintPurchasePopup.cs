namespace Lexora.CoinEconomy;

/// <summary>Offers hints for coins or for an advert.</summary>
public sealed class HintPurchasePopup : PopUp
{
    public void Initialize(HintPurchaseController hintPurchaseController)
    {
    }
}
