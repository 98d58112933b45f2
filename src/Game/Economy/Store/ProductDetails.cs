namespace Vex.Purchaser;

/// <summary>A product with the game's name for it and its IDs in the stores.</summary>
public sealed class ProductDetails(string name, string productId, ProductType productType)
{
    public string name = name;
    public ProductType productType = productType;
    public string googlePlayId = productId;
    public string appleAppStoreId = "";

    /// <summary>Called when the product was bought.</summary>
    public Action? onGrant;

    /// <summary>Called when the store reports that the player already owns the product.</summary>
    public Action? onRestored;

    public string GetRuntimeStoreSpecificId() => googlePlayId.Length > 0 ? googlePlayId : name;

    public bool HasStoreId(string id) =>
        id == GetRuntimeStoreSpecificId() || (appleAppStoreId.Length > 0 && id == appleAppStoreId);
}
