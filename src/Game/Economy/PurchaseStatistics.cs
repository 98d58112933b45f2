namespace Lexora.Configs;

/// <summary>What the player has bought; prices are in the smallest unit of the currency.</summary>
public sealed class PurchaseStatistics
{
    public int purchaseCount;
    public int purchaseCountNoAds;
    public string LastPurchasedProductId = "";
    public long lastPurchasedPrice;
    public long highestPurchasedPrice;
    public string highestPurchasedProductId = "";
    public string lastPurchasedCurrencyCode = "";
    public long revenueTotal;
    public long revenueNoAdsTotal;
    public string lastTransactionId = "";
    public string lastPurchasedTime = "";

    public DateTime LastPurchasedTime
    {
        get => SavedDate.Read(lastPurchasedTime);
        set => lastPurchasedTime = SavedDate.Write(value);
    }

    public PurchaseStatistics Merge(PurchaseStatistics? other) => FieldMerge.Into(this, other);
}
