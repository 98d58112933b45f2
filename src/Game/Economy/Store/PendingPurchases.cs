namespace Vex.Purchaser;

/// <summary>Purchases that haven't been delivered yet.</summary>
public sealed class PendingPurchases
{
    /// <summary>
    /// The latest order of each product, with the rewards that the shop offered at the time of the order. These orders
    /// have no transaction ID yet.
    /// </summary>
    public List<PendingPurchase> ordered = [];

    /// <summary>Purchases that are paid but not delivered yet.</summary>
    public List<PendingPurchase> orders = [];

    /// <summary>Adds the paid purchases of another save, so that no purchase is lost in a merge.</summary>
    public PendingPurchases Merge(PendingPurchases? other)
    {
        orders.AddRange(
            (other?.orders ?? []).ExceptBy(orders.Select(static order => order.Key), static order => order.Key).ToList()
        );
        return this;
    }
}

/// <summary>
/// One product of an order. Contains everything that is needed to deliver the product, even if the store is offline or
/// the shop no longer offers it.
/// </summary>
public sealed record PendingPurchase
{
    public string transactionId = "";

    /// <summary>The game's name for the product; empty if it was unknown at the time of purchase.</summary>
    public string name = "";

    /// <summary>The store's ID of the product.</summary>
    public string productId = "";

    /// <summary>The item with its rewards; null if the shop didn't know the product at the time of purchase.</summary>
    public ShopItemConfig? item;
    public PurchaseContext context;

    /// <summary>The price in the smallest unit of the currency, for example in cents.</summary>
    public long price;

    public string currency = "";

    internal (string, string) Key => (transactionId, productId);
}
