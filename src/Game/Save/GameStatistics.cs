namespace Lexora.Configs;

/// <summary>When the game was installed and played, and until when it is free of adverts.</summary>
public sealed class GameStatistics
{
    public string installTime = "";
    public string lastPlayedDate = "";
    public string noAdsPurchasedTime = "";
    public string noAdsEndTime = "";
    public NoAdsType lastNoAdsType;
    public int gameDays;
    public long playtime;

    /// <summary>The seconds without adverts that each order of the store has brought.</summary>
    public Dictionary<string, long> noAdsBought = [];

    public DateTime InstallTime
    {
        get => SavedDate.Read(installTime);
        set => installTime = SavedDate.Write(value);
    }

    public DateTime LastPlayedDate
    {
        get => SavedDate.Read(lastPlayedDate);
        set => lastPlayedDate = SavedDate.Write(value);
    }

    public DateTime NoAdsPurchasedTime
    {
        get => SavedDate.Read(noAdsPurchasedTime);
        set => noAdsPurchasedTime = SavedDate.Write(value);
    }

    public DateTime NoAdsEndTime
    {
        get => SavedDate.Read(noAdsEndTime);
        set => noAdsEndTime = SavedDate.Write(value);
    }

    /// <summary>The longer time without adverts counts. What was bought in each copy without the other comes one after the other.</summary>
    public GameStatistics Merge(GameStatistics? other)
    {
        if (other == null || ReferenceEquals(this, other))
        {
            return this;
        }

        var together = Math.Min(NoAdsEndTime.Ticks, other.NoAdsEndTime.Ticks) - Math.Max(NoAdsEndWithout(other), other.NoAdsEndWithout(this));
        var start = NoAdsPurchasedTime < other.NoAdsPurchasedTime ? NoAdsPurchasedTime : other.NoAdsPurchasedTime;
        if (other.NoAdsEndTime > NoAdsEndTime)
        {
            (noAdsPurchasedTime, noAdsEndTime, lastNoAdsType) = (other.noAdsPurchasedTime, other.noAdsEndTime, other.lastNoAdsType);
        }

        if (together > 0)
        {
            NoAdsEndTime = NoAdsEndTime.AddTicks(together);
            NoAdsPurchasedTime = start;
        }

        Ledger.Unite(noAdsBought, other.noAdsBought);
        return FieldMerge.Merge(this, other, nameof(noAdsPurchasedTime), nameof(noAdsEndTime), nameof(lastNoAdsType));
    }

    /// <summary>When it would end without the orders that the other copy doesn't know. What they had brought before it began is over.</summary>
    private long NoAdsEndWithout(GameStatistics other) => Math.Max(
        NoAdsPurchasedTime.Ticks,
        NoAdsEndTime.Ticks - noAdsBought.Where(order => !other.noAdsBought.ContainsKey(order.Key)).Sum(static order => order.Value) * TimeSpan.TicksPerSecond);
}
