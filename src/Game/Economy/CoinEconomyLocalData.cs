namespace Lexora.CoinEconomy;

/// <summary>When the shop gave free coins, and when it was last looked at.</summary>
public sealed class CoinEconomyLocalData
{
    public string freeCoinsLastClaimTime = "";
    public int freeCoinsClaimCount;
    public int freeCoinsLastResetDay;
    public int shopNotificationLastCheckDay;
    public bool shopNotificationShown;

    public DateTime FreeCoinsLastClaimTime
    {
        get => SavedDate.Read(freeCoinsLastClaimTime);
        set => freeCoinsLastClaimTime = SavedDate.Write(value);
    }

    public CoinEconomyLocalData Merge(CoinEconomyLocalData? other)
    {
        shopNotificationShown = other?.shopNotificationShown ?? shopNotificationShown;
        return FieldMerge.Merge(this, other, nameof(shopNotificationShown));
    }
}
