/*
 * Keeps what has happened with one offer, as two lasting flags and counters for a single day.
 * Merge joins a second copy into this one through FieldMerge, after dealing with counters whose
 * days differ.
 */
namespace Lexora.Configs;

/// <summary>
/// Saved state of one holiday offer. The counters belong to the day in <see cref="lastSessionDayKeyUtc"/> (yyyy-MM-dd).
/// </summary>
public sealed class HolidayOfferPerOfferState
{
    public string offerId = "";
    public bool firstImpressionShown;
    public bool purchased;
    public string lastSessionDayKeyUtc = "";
    public int sessionsTodayCount;
    public int popupsShownTodayCount;
    public int autoPopupsShownTodayCount;

    public void Merge(HolidayOfferPerOfferState other)
    {
        if (other.lastSessionDayKeyUtc != lastSessionDayKeyUtc)
        {
            if (other.lastSessionDayKeyUtc.Length > 0)
            {
                sessionsTodayCount = popupsShownTodayCount = autoPopupsShownTodayCount = 0;
            }
            else
            {
                // Counters without a day can't be assigned to one, so only the two flags take
                // part. The new object leaves the caller's copy unchanged.
                other = new() { firstImpressionShown = other.firstImpressionShown, purchased = other.purchased };
            }
        }
        FieldMerge.Join(this, other);
    }
}
