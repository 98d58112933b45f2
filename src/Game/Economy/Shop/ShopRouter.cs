namespace Lexora.Shop;

/// <summary>Opens the shop that fits the player's game: it sells coins as soon as the player has them, else hints.</summary>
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
