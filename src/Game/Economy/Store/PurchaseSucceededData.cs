namespace Vex.Purchaser;

/// <summary>A paid purchase that is being delivered.</summary>
public sealed record PurchaseSucceededData(string name, string productId, string orderId)
{
    /// <summary>The item with the rewards to grant.</summary>
    public required IPurchasableItem item { get; init; }

    /// <summary>The store's receipt. Secret, so <see cref="ToString"/> leaves it out.</summary>
    public string? receipt { get; init; }

    public string? signature { get; init; }

    /// <summary>The price in the smallest unit of the currency.</summary>
    public long price { get; init; }

    public string currency { get; init; } = "";

    public PurchaseContext context { get; init; }

    /// <summary>
    /// Whether the player is waiting for the result of this purchase. False for purchases that were paid later.
    /// </summary>
    public bool isAwaited { get; init; }

    public override string ToString() => $"{name} ({orderId})";
}
