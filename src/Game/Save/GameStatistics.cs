namespace Lexora.Configs;

/// <summary>The player's install date, last played date, play time and ad-free time.</summary>
public sealed class GameStatistics
{
    /// <summary>
    /// Key of the ad-free time from older versions of the game, which didn't record each purchase separately.
    /// </summary>
    private const string LegacyOrder = "before";

    [DateText]
    public string installTime = "";

    [DateText]
    public string lastPlayedDate = "";

    [DateText]
    public string noAdsPurchasedTime = "";

    [DateText]
    public string noAdsEndTime = "";
    public NoAdsType lastNoAdsType;
    public int gameDays;
    public long playtime;

    /// <summary>Ad-free seconds granted by each store order and each reward.</summary>
    public Dictionary<string, long> noAdsBought = [];

    /// <summary>
    /// When each order and reward in <see cref="noAdsBought"/> was granted, in Unix time in seconds. Start and end of
    /// the ad-free time are calculated from these two tables and the device's clock.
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

    /// <summary>
    /// Merges another copy into this one, including all ad-free time from both. If the copies have different start
    /// times for one order, the later one is used, because it was corrected after a clock change.
    /// </summary>
    public GameStatistics Merge(GameStatistics? other)
    {
        if (other == null || ReferenceEquals(this, other))
        {
            return this;
        }

        MigrateLegacyNoAds();
        other.MigrateLegacyNoAds();

        // Ad-free time from older versions can't be added up, so keep the period that ends later.
        var shorter = GetEndTime(LegacyOrder) < other.GetEndTime(LegacyOrder) ? this : other;
        shorter.noAdsBegun.Remove(LegacyOrder);
        shorter.noAdsBought.Remove(LegacyOrder);
        if (other.NoAdsEndTime > NoAdsEndTime)
        {
            noAdsPurchasedTime = other.noAdsPurchasedTime;
            noAdsEndTime = other.noAdsEndTime;
            lastNoAdsType = other.lastNoAdsType;
        }

        Ledger.MergeCounts(noAdsBought, other.noAdsBought);
        Ledger.MergeCounts(noAdsBegun, other.noAdsBegun);
        return FieldMerge.Merge(this, other, nameof(noAdsPurchasedTime), nameof(noAdsEndTime), nameof(lastNoAdsType));
    }

    /// <summary>
    /// Replaces all recorded purchases, from which the ad-free time is calculated, by a single period.
    /// </summary>
    internal void ReplaceNoAds(DateTime start, DateTime end)
    {
        noAdsBought.Clear();
        noAdsBegun.Clear();
        NoAdsPurchasedTime = start;
        NoAdsEndTime = end;
    }

    /// <summary>
    /// Converts the ad-free time of older versions, which saved only its start and end, to a separate record for each
    /// purchase. A merge may have added purchases without a start time. The latest of them that fit into the saved
    /// period are counted as part of it.
    /// </summary>
    internal void MigrateLegacyNoAds()
    {
        var start = NoAdsPurchasedTime < DateTime.UnixEpoch ? DateTime.UnixEpoch : NoAdsPurchasedTime;
        if (noAdsBegun.Count > 0 || NoAdsEndTime <= start)
        {
            return;
        }

        var startSeconds = (long)(start - DateTime.UnixEpoch).TotalSeconds;
        var remaining = (long)(NoAdsEndTime - start).TotalSeconds;
        foreach (var (order, duration) in noAdsBought.Reverse())
        {
            if (duration <= remaining)
            {
                noAdsBegun[order] = startSeconds;
                remaining -= duration;
            }
        }

        if (remaining > 0)
        {
            noAdsBought[LegacyOrder] = remaining + (noAdsBegun.ContainsKey(LegacyOrder) ? noAdsBought[LegacyOrder] : 0);
            noAdsBegun[LegacyOrder] = startSeconds;
        }
    }

    private long GetEndTime(string order) => noAdsBegun.GetValueOrDefault(order) + noAdsBought.GetValueOrDefault(order);
}
