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
        var (mine, others) = (SavedDate.Read(currentCycleStartTime), SavedDate.Read(other.currentCycleStartTime));
        if (IsOneReturn(mine, others))
        {
            return changed
                | FieldMerge.TakeLater(ref currentCycleStartTime, other.currentCycleStartTime)
                | FieldMerge.TakeLater(ref lastCollectedRewardTime, other.lastCollectedRewardTime)
                | FieldMerge.TakeLater(ref lastDismissedTime, other.lastDismissedTime)
                | FieldMerge.Join(
                    this,
                    other,
                    nameof(currentCycleStartTime), nameof(lastCollectedRewardTime), nameof(lastKnownLoginTime), nameof(lastDismissedTime));
        }

        if (others > mine)
        {
            FieldMerge.Take(this, other, nameof(lastKnownLoginTime));
            changed = true;
        }

        return changed;
    }

    public void ResetCycle() => FieldMerge.Reset(this);

    /// <summary>
    /// Two devices each welcome a player back who was away from both, and one with a wrong clock does it again. Nobody can be away for long
    /// enough between them.
    /// </summary>
    public static bool IsOneReturn(DateTime mine, DateTime others) =>
        mine == others || (mine > DateTime.MinValue && others > DateTime.MinValue
            && (mine - others).Duration().TotalSeconds < ConfigController.Instance.GetConfig<WelcomeBackSettings>().returnAfterLastLoginSec);
}
