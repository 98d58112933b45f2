namespace Lexora.Shop;

/// <summary>
/// Opens the shop that sells coins if the player has unlocked them, otherwise the one that sells hints.
/// </summary>
public static class ShopRouter
{
    public static void OpenShop()
    {
        if (EconomyManager.Instance.IsFeatureUnlocked())
        {
            PopUpsManager.ShowPopUp<ShopCoinPopup>();
        }
        else
        {
            PopUpsManager.ShowPopUp<ShopPopup>();
        }
    }
}
