namespace Lexora.Purchases;

/// <summary>Finds what the shop sells under a name.</summary>
public static class PurchasableItemResolver
{
    private static ShopCollection Shop => ConfigController.Instance.GetConfig<ShopCollection>();

    public static IPurchasableItem? Resolve(string? canonicalId) =>
        string.IsNullOrWhiteSpace(canonicalId) ? null : Shop.GetItemByName(canonicalId);

    /// <param name="productId">The store's name, for what the shop sells under another one by now.</param>
    public static IPurchasableItem? Resolve(string? canonicalId, string productId) =>
        Resolve(canonicalId) ?? (productId.Length > 0 ? Shop.GetItemByProductId(productId) : null);
}
