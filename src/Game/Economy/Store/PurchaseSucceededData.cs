namespace Vex.Purchaser;

/// <summary>Something that the player has paid for and is to get.</summary>
public sealed record PurchaseSucceededData(string name, string productId, string orderId)
{
    /// <summary>What it brings.</summary>
    public required IPurchasableItem item { get; init; }

    /// <summary>The store's proof. It stands in no text.</summary>
    public string? receipt { get; init; }

    public string? signature { get; init; }

    /// <summary>What it cost, in the smallest unit of the currency, and where it was bought.</summary>
    public long price { get; init; }

    public string currency { get; init; } = "";

    public PurchaseContext context { get; init; }

    /// <summary>Whether the player looks at the store and waits for it.</summary>
    public bool isAwaited { get; init; }

    public override string ToString() => $"{name} ({orderId})";
}
