namespace Lexora.Configs;

/// <summary>The gifts for a player who was away for long: the day that was reached, and the times that decide the next.</summary>
public sealed class WelcomeBackSaveData
{
    /// <summary>The last day that was collected in this cycle, 0 for none.</summary>
    public int currentClaimedDayIndex;
    public int lastCollectedDay;
    public string currentCycleStartTime = "";
    public string lastCollectedRewardTime = "";
    public string lastKnownLoginTime = "";
    public string lastDismissedTime = "";
    public bool isCompletedCycle;
    public bool isDismissed;

    public bool HasActiveCycle => currentCycleStartTime.Length > 0 && !isDismissed;

    /// <summary>Of two returns only the later one counts, with all that was collected then.</summary>
    public bool Merge(WelcomeBackSaveData? other)
    {
        if (other == null)
        {
            return false;
        }

        var changed = FieldMerge.TakeLater(ref lastKnownLoginTime, other.lastKnownLoginTime);
        switch (SavedDate.Read(other.currentCycleStartTime).CompareTo(SavedDate.Read(currentCycleStartTime)))
        {
            case > 0:
                FieldMerge.Take(this, other, nameof(lastKnownLoginTime));
                return true;
            case 0:
                return changed
                    | FieldMerge.TakeLater(ref lastCollectedRewardTime, other.lastCollectedRewardTime)
                    | FieldMerge.TakeLater(ref lastDismissedTime, other.lastDismissedTime)
                    | FieldMerge.Join(
                        this,
                        other,
                        nameof(currentCycleStartTime), nameof(lastCollectedRewardTime), nameof(lastKnownLoginTime), nameof(lastDismissedTime));
            default:
                return changed;
        }
    }

    public void ResetCycle() => FieldMerge.Reset(this);
}
