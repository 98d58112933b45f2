namespace Lexora.Purchases;

/// <summary>Finds the items of the shop.</summary>
public static class PurchasableItemResolver
{
    private static ShopCollection Shop => ConfigController.Instance.GetConfig<ShopCollection>();

    public static IPurchasableItem? Resolve(string? canonicalId) =>
        string.IsNullOrWhiteSpace(canonicalId) ? null : Shop.GetItemByName(canonicalId);

    /// <summary>
    /// Returns the shop item with its current rewards, including bonus days. Null if the shop doesn't have the item.
    /// </summary>
    /// <param name="productId">The store's ID of the product. Used to find an item that has been renamed.</param>
    public static ShopItemConfig? ResolveWithCurrentOffer(string name, string productId) =>
        (Shop.GetItemByName(name) ?? Shop.GetItemByProductId(productId)) is { } item
            ? ConfigController.Instance.GetConfig<OffersCollection>().WithCurrentOffer(item)
            : null;
}
