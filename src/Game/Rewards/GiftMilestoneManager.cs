using System.Diagnostics.CodeAnalysis;

namespace Lexora.Rewards;

/// <summary>Gifts for reaching certain levels. The game has none yet.</summary>
public sealed class GiftMilestoneManager : SceneSingleton<GiftMilestoneManager>
{
    public bool IsMilestoneLevel(int level) => false;

    /// <summary>Tells once of a gift that was just reached.</summary>
    public bool TryConsumeJustClaimedMilestone(out int milestoneId)
    {
        milestoneId = 0;
        return false;
    }

    public bool TryShowRewardMilestonePopUp(int milestoneId, string reason, [NotNullWhen(true)] out PopUp? popUp)
    {
        popUp = null;
        return false;
    }
}
