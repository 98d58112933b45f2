namespace Lexora.Configs;

/// <summary>The gifts for a player who was away for long: the day that was reached, and the times that decide the next.</summary>
public sealed class WelcomeBackSaveData
{
    public int currentClaimedDayIndex;
    public int lastCollectedDay;
    public string currentCycleStartTime = "";
    public string lastCollectedRewardTime = "";
    public string lastKnownLoginTime = "";
    public string lastDismissedTime = "";
    public bool isCompletedCycle;
    public bool isDismissed;

    public bool Merge(WelcomeBackSaveData? other)
    {
        if (other == null)
        {
            return false;
        }

        return FieldMerge.TakeLater(ref currentCycleStartTime, other.currentCycleStartTime)
            | FieldMerge.TakeLater(ref lastCollectedRewardTime, other.lastCollectedRewardTime)
            | FieldMerge.TakeLater(ref lastKnownLoginTime, other.lastKnownLoginTime)
            | FieldMerge.TakeLater(ref lastDismissedTime, other.lastDismissedTime)
            | FieldMerge.Join(
                this,
                other,
                nameof(currentCycleStartTime), nameof(lastCollectedRewardTime), nameof(lastKnownLoginTime), nameof(lastDismissedTime));
    }
}
