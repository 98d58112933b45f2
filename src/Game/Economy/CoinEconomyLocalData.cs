/*
 * Stores the time of the last free coin claim as text and offers it as a DateTime, converted on
 * each access.
 */
namespace Lexora.CoinEconomy;

/// <summary>State of the free coins in the shop.</summary>
public sealed class CoinEconomyLocalData
{
    [DateText]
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

    /// <summary>
    /// Changes this object first: the other side's flag wins even if it turns true into false, and
    /// a null other keeps the own flag.
    /// </summary>
    public CoinEconomyLocalData Merge(CoinEconomyLocalData? other)
    {
        shopNotificationShown = other?.shopNotificationShown ?? shopNotificationShown;
        return FieldMerge.Merge(this, other, nameof(shopNotificationShown));
    }
}
