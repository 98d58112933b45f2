namespace Lexora.CoinEconomy;

/// <summary>When the shop gave free coins.</summary>
public sealed class CoinEconomyLocalData
{
    public string freeCoinsLastClaimTime = "";

    [Unused]
    public int freeCoinsClaimCount;

    [Unused]
    public int freeCoinsLastResetDay;

    [Unused]
    public int shopNotificationLastCheckDay;

    [Unused]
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
