namespace Lexora.Configs;

/// <summary>Statistics of the player's purchases. Prices are in the smallest unit of the currency.</summary>
public sealed class PurchaseStatistics
{
    /// <summary>Max number of delivered orders that are remembered, so that none is delivered twice.</summary>
    private const int MaxTransactions = 100;

    public int purchaseCount;
    public int purchaseCountNoAds;

    [Unused]
    public string LastPurchasedProductId = "";

    [Unused]
    public long lastPurchasedPrice;
    public long highestPurchasedPrice;

    [Unused]
    public string highestPurchasedProductId = "";

    [Unused]
    public string lastPurchasedCurrencyCode = "";
    public long revenueTotal;
    public long revenueNoAdsTotal;
    public string lastTransactionId = "";

    [DateText]
    public string lastPurchasedTime = "";

    /// <summary>Transaction IDs of the delivered orders, newest last.</summary>
    public List<string> transactionIds = [];

    public DateTime LastPurchasedTime
    {
        get => SavedDate.Read(lastPurchasedTime);
        set => lastPurchasedTime = SavedDate.Write(value);
    }

    public void AddTransaction(string transactionId)
    {
        lastTransactionId = transactionId;
        transactionIds.Add(transactionId);
        TrimTransactions();
    }

    /// <summary>Whether the order has been delivered.</summary>
    public bool HasTransaction(string transactionId) =>
        transactionIds.Contains(transactionId) || transactionId == lastTransactionId;

    public PurchaseStatistics Merge(PurchaseStatistics? other)
    {
        if (other != null && other != this)
        {
            transactionIds.InsertRange(0, other.transactionIds.Except(transactionIds).ToList());
            TrimTransactions();
        }

        return FieldMerge.Merge(this, other, nameof(transactionIds));
    }

    private void TrimTransactions() =>
        transactionIds.RemoveRange(0, Math.Max(0, transactionIds.Count - MaxTransactions));
}
