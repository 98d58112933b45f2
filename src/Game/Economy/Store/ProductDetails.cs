namespace Vex.Purchaser;

/// <summary>A product by the game's own name, and by those of the stores.</summary>
public sealed class ProductDetails(string name, string productId, ProductType productType)
{
    public string name = name;
    public ProductType productType = productType;
    public string googlePlayId = productId;
    public string appleAppStoreId = "";

    /// <summary>Called when it was bought.</summary>
    public Action? onGrant;

    /// <summary>Called when it turns out to be the player's already.</summary>
    public Action? onRestored;

    public string GetRuntimeStoreSpecificId() => googlePlayId.Length > 0 ? googlePlayId : name;

    public bool HasStoreId(string id) =>
        id == GetRuntimeStoreSpecificId() || (appleAppStoreId.Length > 0 && id == appleAppStoreId);
}
