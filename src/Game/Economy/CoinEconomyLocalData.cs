namespace Lexora.CoinEconomy;

/// <summary>State of the free coins in the shop.</summary>
public sealed class CoinEconomyLocalData
{
    [DateText]
    public string freeCoinsLastClaimTime = "";

    /// <summary>Unused.</summary>
    public int freeCoinsClaimCount;

    /// <summary>Unused.</summary>
    public int freeCoinsLastResetDay;

    /// <summary>Unused.</summary>
    public int shopNotificationLastCheckDay;

    /// <summary>Unused.</summary>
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
