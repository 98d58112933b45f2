/*
 * Keeps a list of states that are looked up by offer ID and created on first use. Merge sends
 * another save's states through the same lookup, so an offer that is unknown here is added.
 */
namespace Lexora.Configs;

/// <summary>Saved state of all holiday offers.</summary>
public sealed class HolidayOfferSaveData
{
    public List<HolidayOfferPerOfferState> offerStates = [];

    public HolidayOfferPerOfferState GetOrCreateState(string offerId)
    {
        offerId = string.IsNullOrWhiteSpace(offerId) ? HolidayOfferSettings.DefaultEventID : offerId;
        var state = offerStates.Find(state => state.offerId == offerId);
        if (state == null)
        {
            offerStates.Add(state = new() { offerId = offerId });
        }

        return state;
    }

    public HolidayOfferSaveData Merge(HolidayOfferSaveData? other)
    {
        if (ReferenceEquals(this, other))
        {
            return this;
        }

        foreach (var incoming in other?.offerStates ?? [])
        {
            // Has to be checked before the lookup, which would turn a blank ID into the default
            // offer's.
            if (string.IsNullOrWhiteSpace(incoming.offerId))
            {
                continue;
            }

            GetOrCreateState(incoming.offerId).Merge(incoming);
        }
        return this;
    }
}
