using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>The products that the shop sells.</summary>
public sealed class ShopCollection : AbstractConfig
{
    public const string NO_ADS_BUNDLE_NAME = "no_ads";

    /// <summary>Rows of the remote shop table, as last received.</summary>
    [Unused]
    [JsonIgnore]
    public List<ShopCollectionItem> rawItems = [];

    public List<ShopItemConfig> items = [];

    public List<ShopItemConfig> GetItems() => [.. items];

    public ShopItemConfig? GetNoAdsItem() => GetItemByName(NO_ADS_BUNDLE_NAME);

    public ShopItemConfig? GetNoAdsItemConfig() => GetNoAdsItem();

    /// <summary>The item that the holiday offer sells.</summary>
    public ShopItemConfig? GetOfferItem() => items.Find(item => IsSameName(item.placeName, "offer"));

    public ShopItemConfig? GetItemByName(string name) => items.Find(item => IsSameName(item.name, name));

    public ShopItemConfig? GetItemByProductId(string productId) =>
        items.Find(item => IsSameName(item.productId, productId));

    [Unused]
    public bool IsHintsItem(string name) => GetItemByName(name) != null;

    [Unused]
    public int GetIndex(ShopItemConfig item) => items.IndexOf(item);

    protected override bool IsAllOrNothing => true;

    protected override bool LeavesOutInvalidRows => true;

    public override void ApplyJson(string json) => ApplyJson<List<ShopCollectionItem>>(json, rows =>
        {
            rawItems = rows;
            items = [.. rows.Select(ShopItemConfig.From)];
        });

    private static bool IsSameName(string first, string second) =>
        string.Equals(first, second, StringComparison.OrdinalIgnoreCase);
}
