namespace Vex.Purchaser;

/// <summary>A product as the store offers it.</summary>
/// <param name="Id">The name under which it was asked for.</param>
public sealed record StoreProduct(string Id, string StoreSpecificId, decimal Price, string Currency, string PriceText);

/// <summary>Something that the player has ordered.</summary>
/// <param name="ProductIds">The store's own.</param>
public sealed record StoreOrder(string TransactionId, IReadOnlyList<string> ProductIds, string Receipt)
{
    /// <summary>The receipt stands in no text.</summary>
    public override string ToString() => $"{TransactionId}: {string.Join(", ", ProductIds)}";
}

/// <summary>All that the store knows of the player's orders.</summary>
public sealed record StoreOrders(
    IReadOnlyList<StoreOrder> Confirmed,
    IReadOnlyList<StoreOrder> Pending,
    IReadOnlyList<StoreOrder> Deferred
);

/// <summary>A purchase that came to nothing.</summary>
public sealed record FailedOrder(IReadOnlyList<string> ProductIds, PurchaseFailureReason Reason, string Details);

/// <summary>Why a purchase came to nothing.</summary>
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
