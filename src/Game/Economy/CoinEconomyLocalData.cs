namespace Lexora.CoinEconomy;

/// <summary>When the shop gave free coins.</summary>
public sealed class CoinEconomyLocalData
{
    [DateText]
    public string freeCoinsLastClaimTime = "";

    /// <summary>Nobody writes it.</summary>
    public int freeCoinsClaimCount;

    /// <summary>Nobody writes it.</summary>
    public int freeCoinsLastResetDay;

    /// <summary>Nobody writes it.</summary>
    public int shopNotificationLastCheckDay;

    /// <summary>Nobody writes it.</summary>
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
