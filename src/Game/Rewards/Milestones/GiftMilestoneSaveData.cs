/*
 * Keeps a milestone claimed if either of two merged saves lists it.
 */
namespace Lexora.Configs;

/// <summary>IDs of the milestones whose gifts were granted.</summary>
public sealed class GiftMilestoneSaveData
{
    [SkipValidation]
    public List<int> claimedMilestoneIds = [];

    public GiftMilestoneSaveData Merge(GiftMilestoneSaveData? other)
    {
        if (other != null)
        {
            // Union drops duplicates: [3, 1] and [3, 2] become [1, 2, 3].
            claimedMilestoneIds = [.. claimedMilestoneIds.Union(other.claimedMilestoneIds).Order()];
        }

        return this;
    }
}
