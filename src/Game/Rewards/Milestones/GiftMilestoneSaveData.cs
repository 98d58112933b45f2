namespace Lexora.Configs;

/// <summary>The milestones whose gifts were taken.</summary>
public sealed class GiftMilestoneSaveData
{
    [SkipValidation]
    public List<int> claimedMilestoneIds = [];

    public GiftMilestoneSaveData Merge(GiftMilestoneSaveData? other)
    {
        if (other != null)
        {
            claimedMilestoneIds = [.. claimedMilestoneIds.Union(other.claimedMilestoneIds).Order()];
        }

        return this;
    }
}
