namespace Lexora.Configs;

/// <summary>When the game was installed and played, and until when it is free of adverts.</summary>
public sealed class GameStatistics
{
    private const string LegacyOrder = "before";

    public string installTime = "";
    public string lastPlayedDate = "";
    public string noAdsPurchasedTime = "";
    public string noAdsEndTime = "";
    public NoAdsType lastNoAdsType;
    public int gameDays;
    public long playtime;

    /// <summary>The seconds without adverts that each order of the store and each gift has brought.</summary>
    public Dictionary<string, long> noAdsBought = [];

    /// <summary>
    /// When each of them was handed over, in seconds since 1970. The two tell all, and what is said above follows from them by the
    /// clock of the device.
    /// </summary>
    public Dictionary<string, long> noAdsBegun = [];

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

    /// <summary>Every time without adverts counts, wherever it was bought or won. Of two moments for one the later was set right.</summary>
    public GameStatistics Merge(GameStatistics? other)
    {
        if (other == null || ReferenceEquals(this, other))
        {
            return this;
        }

        MigrateLegacyNoAds();
        other.MigrateLegacyNoAds();

        // Of two that nobody has noted order by order, the one that ends later counts as a whole.
        var shorter = GetEndTime(LegacyOrder) < other.GetEndTime(LegacyOrder) ? this : other;
        shorter.noAdsBegun.Remove(LegacyOrder);
        shorter.noAdsBought.Remove(LegacyOrder);
        if (other.NoAdsEndTime > NoAdsEndTime)
        {
            (noAdsPurchasedTime, noAdsEndTime, lastNoAdsType) = (
                other.noAdsPurchasedTime,
                other.noAdsEndTime,
                other.lastNoAdsType
            );
        }

        Ledger.MergeCounts(noAdsBought, other.noAdsBought);
        Ledger.MergeCounts(noAdsBegun, other.noAdsBegun);
        return FieldMerge.Merge(this, other, nameof(noAdsPurchasedTime), nameof(noAdsEndTime), nameof(lastNoAdsType));
    }

    /// <summary>Replaces all recorded purchases, from which the ad-free time is calculated, by a single period.</summary>
    internal void ReplaceNoAds(DateTime start, DateTime end)
    {
        noAdsBought.Clear();
        noAdsBegun.Clear();
        NoAdsPurchasedTime = start;
        NoAdsEndTime = end;
    }

    /// <summary>
    /// Older games have saved no more than when all of it began and ends. What each order has brought may have come to them from a newer one:
    /// the latest orders that fit in are part of it.
    /// </summary>
    internal void MigrateLegacyNoAds()
    {
        var start = NoAdsPurchasedTime < DateTime.UnixEpoch ? DateTime.UnixEpoch : NoAdsPurchasedTime;
        if (noAdsBegun.Count > 0 || NoAdsEndTime <= start)
        {
            return;
        }

        var (moment, rest) = (
            (long)(start - DateTime.UnixEpoch).TotalSeconds,
            (long)(NoAdsEndTime - start).TotalSeconds
        );
        foreach (var (order, time) in noAdsBought.Reverse())
        {
            if (time <= rest)
            {
                noAdsBegun[order] = moment;
                rest -= time;
            }
        }

        if (rest > 0)
        {
            noAdsBought[LegacyOrder] = rest + (noAdsBegun.ContainsKey(LegacyOrder) ? noAdsBought[LegacyOrder] : 0);
            noAdsBegun[LegacyOrder] = moment;
        }
    }

    private long GetEndTime(string order) => noAdsBegun.GetValueOrDefault(order) + noAdsBought.GetValueOrDefault(order);
}
