namespace Skyloom.Joybay.IAP;

public enum PurchaseStatus
{
    Valid = 0,
    Invalid = 1,
    Processing = 2,
    AttemptsLimitExceeded = 3,
}

/// <summary>How a purchase is confirmed to the store: as received, or as consumed.</summary>
public enum GoogleIapStrategy
{
    Acknowledge = 0,
    Consume = 1,
}

public readonly record struct IapProduct(string ID, string Title, string Description, string Price)
{
    public override string ToString() =>
        $"IapProduct(ID={ID}, Title={Title}, Description={Description}, Price={Price})";
}

public readonly record struct IapPurchase(
    string ProductId,
    string? OrderId,
    string PurchaseToken,
    long PurchaseTime,
    bool IsAcknowledged
)
{
    /// <summary>Omits the token, because anyone who has it can claim the purchase.</summary>
    public override string ToString() =>
        $"IapPurchase(ProductId={ProductId}, OrderId={OrderId}, PurchaseTime={PurchaseTime}, IsAcknowledged={IsAcknowledged})";
}

public readonly record struct PurchaseResult(PurchaseStatus Status, int ErrorCode)
{
    public override string ToString() => $"PurchaseResult(Status={Status}, ErrorCode={ErrorCode})";
}

public readonly record struct IapBundleItem(string Name, long Amount);

/// <summary>Several items that are sold together.</summary>
public readonly record struct IapBundle(
    string BundleUid,
    string BundleKey,
    string BundleName,
    int? Group,
    int Priority,
    int? PurchaseLimit,
    int? ShowLimit,
    int? ExpirationSeconds,
    int? CooldownSeconds,
    string StorePlatformProductId,
    IReadOnlyList<IapBundleItem> Items,
    long InternalPrice
);

/// <summary>The offers for one place in the game.</summary>
public readonly record struct ValueProposition(string PlaceName, IReadOnlyList<IapBundle> Bundles);
