namespace Vex.Purchaser;

/// <summary>What the player has paid for and has not got yet.</summary>
public sealed class PendingPurchases
{
    /// <summary>What was ordered last of each product, as it stood beside its price. Until it is paid, it has no transaction.</summary>
    public List<PendingPurchase> ordered = [];

    public List<PendingPurchase> orders = [];

    /// <summary>Nothing that is owed may be forgotten.</summary>
    public PendingPurchases Merge(PendingPurchases? other)
    {
        orders.AddRange(
            (other?.orders ?? []).ExceptBy(orders.Select(static order => order.Key), static order => order.Key).ToList()
        );
        return this;
    }
}

/// <summary>One product of an order, with all that is needed to hand it over without the store and the shop.</summary>
public sealed record PendingPurchase
{
    public string transactionId = "";

    /// <summary>The game's own name of it; empty when it had none at that time.</summary>
    public string name = "";

    public string productId = "";

    /// <summary>What it brings; none when the shop didn't know it at that time.</summary>
    public ShopItemConfig? item;
    public PurchaseContext context;

    /// <summary>In the smallest unit of the currency.</summary>
    public long price;

    public string currency = "";

    internal (string, string) Key => (transactionId, productId);
}
