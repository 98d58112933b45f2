/*
 * Merges holiday offer states by offer ID into the existing instance and returns it; a null
 * argument changes nothing, and entries with a blank ID are skipped.
 */
namespace Lexora.Configs;

/// <summary>What has become of each holiday offer.</summary>
public sealed class HolidayOfferSaveData
{
    public List<HolidayOfferPerOfferState> offerStates = [];

    public HolidayOfferSaveData Merge(HolidayOfferSaveData? other)
    {
        if (ReferenceEquals(this, other))
        {
            return this;
        }

        foreach (var incoming in other?.offerStates ?? [])
        {
            if (string.IsNullOrWhiteSpace(incoming.offerId))
            {
                continue;
            }

            var known = offerStates.Find(state => state.offerId == incoming.offerId);
            if (known == null)
            {
                // Adds a fresh state and merges into it, so that the two lists don't share the
                // incoming object.
                offerStates.Add(known = new() { offerId = incoming.offerId });
            }

            known.Merge(incoming);
        }
        return this;
    }
}
