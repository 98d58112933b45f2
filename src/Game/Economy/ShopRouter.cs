namespace Lexora.Shop;

/// <summary>Opens the shop that fits the player's game.</summary>
public static class ShopRouter
{
    public static void OpenShop() => Log.Warning("[ShopRouter] There is no shop yet");
}
