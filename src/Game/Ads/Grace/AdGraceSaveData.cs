/*
 * Holds the persistent state of the grace periods: watch times as Unix seconds, and start times as
 * text that the DateTime properties convert through SavedDate. The methods change only this
 * object, so the caller has to save afterwards, also after GetRewardedCountInWindow, which prunes
 * before it counts.
 */
namespace Lexora.AdGrace;

/// <summary>Saved times of watched rewarded ads, and the start times of the ad grace periods.</summary>
public sealed class AdGraceSaveData
{
    public List<long> rewardedAdWatchTimestampsUnix = [];

    [DateText]
    public string adBreakGraceStartTimeUtc = "";

    [DateText]
    public string interstitialGraceStartTimeUtc = "";

    [DateText]
    public string purchaseGraceStartTimeUtc = "";

    public DateTime AdBreakGraceStartTimeUtc
    {
        get => SavedDate.Read(adBreakGraceStartTimeUtc);
        set => adBreakGraceStartTimeUtc = SavedDate.WriteUtc(value);
    }

    public DateTime InterstitialGraceStartTimeUtc
    {
        get => SavedDate.Read(interstitialGraceStartTimeUtc);
        set => interstitialGraceStartTimeUtc = SavedDate.WriteUtc(value);
    }

    public DateTime PurchaseGraceStartTimeUtc
    {
        get => SavedDate.Read(purchaseGraceStartTimeUtc);
        set => purchaseGraceStartTimeUtc = SavedDate.WriteUtc(value);
    }

    /// <summary>
    /// ToUniversalTime leaves UTC values alone and treats values of unspecified kind as local time.
    /// Fractions of a second are dropped.
    /// </summary>
    public static long ToUnixSeconds(DateTime date) => new DateTimeOffset(date.ToUniversalTime()).ToUnixTimeSeconds();

    public void AddRewardedWatch(DateTime nowUtc) => rewardedAdWatchTimestampsUnix.Add(ToUnixSeconds(nowUtc));

    /// <summary>Deletes entries older than the time frame. A time frame below 1 hour keeps all entries.</summary>
    public void PruneRewardedHistory(DateTime nowUtc, int timeFrameHours)
    {
        if (timeFrameHours >= 1)
        {
            // AddHours throws if the result is before year 1, so the time frame must be bounded by
            // the caller. An entry exactly as old as the time frame is kept.
            var first = ToUnixSeconds(nowUtc.AddHours(-timeFrameHours));
            rewardedAdWatchTimestampsUnix.RemoveAll(watched => watched < first);
        }
    }

    /// <summary>Returns the number of ads watched in the time frame, and deletes older entries.</summary>
    public int GetRewardedCountInWindow(DateTime nowUtc, int timeFrameHours)
    {
        PruneRewardedHistory(nowUtc, timeFrameHours);
        return rewardedAdWatchTimestampsUnix.Count;
    }

    public bool Merge(AdGraceSaveData? other)
    {
        if (other == null)
        {
            return false;
        }

        var watchedMore = FieldMerge.AddMissing(rewardedAdWatchTimestampsUnix, other.rewardedAdWatchTimestampsUnix);
        rewardedAdWatchTimestampsUnix.Sort();
        // Uses | instead of || so that all three dates are merged even if an earlier operand is
        // already true; || would skip the rest after the first change.
        return watchedMore
            | FieldMerge.MergeLaterDate(ref adBreakGraceStartTimeUtc, other.adBreakGraceStartTimeUtc)
            | FieldMerge.MergeLaterDate(ref interstitialGraceStartTimeUtc, other.interstitialGraceStartTimeUtc)
            | FieldMerge.MergeLaterDate(ref purchaseGraceStartTimeUtc, other.purchaseGraceStartTimeUtc);
    }
}
