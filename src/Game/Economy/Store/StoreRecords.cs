namespace Vex.Purchaser;

/// <summary>A product as offered by the store.</summary>
/// <param name="Id">The game's name for the product.</param>
/// <param name="StoreSpecificId">The store's ID of the product.</param>
/// <param name="PriceText">The price with its currency, formatted for the player's region.</param>
public sealed record StoreProduct(string Id, string StoreSpecificId, decimal Price, string Currency, string PriceText);

/// <summary>An order of the player.</summary>
/// <param name="ProductIds">The store's IDs of the products.</param>
public sealed record StoreOrder(string TransactionId, IReadOnlyList<string> ProductIds, string Receipt)
{
    /// <summary>Describes the order for logs. Leaves out the receipt, which is secret.</summary>
    public override string ToString() => $"{TransactionId}: {string.Join(", ", ProductIds)}";
}

/// <summary>The player's orders by state.</summary>
/// <param name="Confirmed">Products that the player owns permanently.</param>
/// <param name="Pending">Paid orders that the game hasn't confirmed yet.</param>
/// <param name="Deferred">Orders that aren't paid yet.</param>
public sealed record StoreOrders(
    IReadOnlyList<StoreOrder> Confirmed,
    IReadOnlyList<StoreOrder> Pending,
    IReadOnlyList<StoreOrder> Deferred
);

/// <summary>A failed purchase.</summary>
public sealed record FailedOrder(IReadOnlyList<string> ProductIds, PurchaseFailureReason Reason, string Details);

/// <summary>Reason for a failed purchase.</summary>
public enum PurchaseFailureReason
{
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    ValidationFailure,
    StoreNotConnected,
    PurchaseMissing,
    Unknown,
}
