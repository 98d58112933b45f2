namespace Lexora.Configs;

/// <summary>A product of the shop with its rewards.</summary>
public sealed class ShopItemConfig : IPurchasableItem, IGift
{
    public string name = "";
    public string productId = "";
    public bool enabled;
    public ProductType productType;
    public ShopItemTag tag;
    public List<ShopRewardConfig> rewards = [];

    [NonNegative]
    public float priceInUSD;

    public string placeName = "";

    public string Name => name;
    public string ProductId => productId;
    public bool Enabled => enabled;
    public ProductType ProductType => productType;
    public float PriceInUSD => priceInUSD;
    public IReadOnlyList<ShopRewardConfig> Rewards => rewards;

    bool IGift.IsEmpty => enabled && (rewards.Count == 0 || rewards.Exists(static reward => reward.value <= 0));

    public static ShopItemConfig From(ShopCollectionItem row) =>
        new()
        {
            name = row.bundleName,
            productId = row.productId,
            enabled = row.isActive,
            productType = ParseEnum<ProductType>(row.productType),
            tag = ParseEnum<ShopItemTag>(row.tag),
            priceInUSD = float.TryParse(row.priceInUSD, NumberStyles.Float, CultureInfo.InvariantCulture, out var price)
                ? price
                : 0,
            placeName = row.placeName,
            rewards =
            [
                .. Enum.GetValues<ShopRewardType>()
                    .Select(type => new ShopRewardConfig { type = type, value = ShopRewardKind.Of(type).AmountIn(row) })
                    .Where(static reward => reward.value > 0),
            ],
        };

    /// <summary>Parses the number of an enum member. Returns the first member if the text is invalid.</summary>
    private static T ParseEnum<T>(string number)
        where T : struct, Enum =>
        int.TryParse(number, CultureInfo.InvariantCulture, out var value) && Enum.IsDefined(typeof(T), value)
            ? (T)(object)value
            : default;
}
