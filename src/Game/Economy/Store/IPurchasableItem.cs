namespace Vex.Purchaser;

/// <summary>A shop item that the store can sell.</summary>
public interface IPurchasableItem
{
    string Name { get; }

    string ProductId { get; }

    bool Enabled { get; }

    ProductType ProductType { get; }

    float PriceInUSD { get; }

    IReadOnlyList<ShopRewardConfig> Rewards { get; }
}
