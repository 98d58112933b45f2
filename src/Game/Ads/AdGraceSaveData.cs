/*
 * Holds each start time as a string, which the matching property converts through SavedDate on
 * every access, so no second copy can get out of step. Merge brings in another set of data and
 * works on the string fields directly.
 */
namespace Lexora.AdGrace;

/// <summary>The adverts watched for a reward, and since when their thanks, a time without other adverts, runs.</summary>
public sealed class AdGraceSaveData
{
    public List<long> rewardedAdWatchTimestampsUnix = [];
    public string adBreakGraceStartTimeUtc = "";
    public string interstitialGraceStartTimeUtc = "";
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

    public bool Merge(AdGraceSaveData? other)
    {
        if (other == null)
        {
            return false;
        }

        var watchedMore = FieldMerge.Unite(rewardedAdWatchTimestampsUnix, other.rewardedAdWatchTimestampsUnix);
        // Puts the united timestamps in ascending order; a change of order alone doesn't affect
        // the result.
        rewardedAdWatchTimestampsUnix.Sort();
        // The single | evaluates every operand, so all three start times are merged even if
        // watchedMore is true; || would skip them.
        return watchedMore
            | FieldMerge.TakeLater(ref adBreakGraceStartTimeUtc, other.adBreakGraceStartTimeUtc)
            | FieldMerge.TakeLater(ref interstitialGraceStartTimeUtc, other.interstitialGraceStartTimeUtc)
            | FieldMerge.TakeLater(ref purchaseGraceStartTimeUtc, other.purchaseGraceStartTimeUtc);
    }
}
