namespace Lexora.Purchases;

/// <summary>Finds what the shop sells under a name.</summary>
public static class PurchasableItemResolver
{
    private static ShopCollection Shop => ConfigController.Instance.GetConfig<ShopCollection>();

    public static IPurchasableItem? Resolve(string? canonicalId) =>
        string.IsNullOrWhiteSpace(canonicalId) ? null : Shop.GetItemByName(canonicalId);

    /// <summary>What an order of it brings that is made now.</summary>
    /// <param name="productId">The store's name, for what the shop sells under another one by now.</param>
    public static ShopItemConfig? ResolveWithCurrentOffer(string name, string productId) =>
        (Shop.GetItemByName(name) ?? Shop.GetItemByProductId(productId)) is { } item
            ? ConfigController.Instance.GetConfig<OffersCollection>().WithCurrentOffer(item)
            : null;
}
