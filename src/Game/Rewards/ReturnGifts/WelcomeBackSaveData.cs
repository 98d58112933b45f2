namespace Lexora.Configs;

/// <summary>The gifts for a player who was away for long: the day that was reached, and the times that decide the next.</summary>
public sealed class WelcomeBackSaveData
{
    /// <summary>The last day that was collected in this cycle, 0 for none.</summary>
    public int currentClaimedDayIndex;
    public int lastCollectedDay;

    [DateText]
    public string currentCycleStartTime = "";

    [DateText]
    public string lastCollectedRewardTime = "";

    [DateText]
    public string lastKnownLoginTime = "";

    [DateText]
    public string lastDismissedTime = "";
    public bool isCompletedCycle;
    public bool isDismissed;

    /// <summary>
    /// Returns that lie ahead of the present one, which began by a clock that was behind: a copy from elsewhere may bring them back, and
    /// what was collected then stays so.
    /// </summary>
    public List<WelcomeBackSaveData> ahead = [];

    public bool HasActiveCycle => currentCycleStartTime.Length > 0 && !isDismissed;

    /// <summary>Welcomes the player back anew.</summary>
    public void StartReturn(DateTime now)
    {
        if (SavedDate.Read(currentCycleStartTime) > now)
        {
            ArchiveReturn(this);
        }

        FieldMerge.Reset(this, nameof(ahead));
        currentCycleStartTime = SavedDate.Write(now);
    }

    /// <summary>Of two returns only the later one counts, with all that was collected then.</summary>
    public bool Merge(WelcomeBackSaveData? other)
    {
        if (other == null || ReferenceEquals(this, other))
        {
            return false;
        }

        other.ahead.ForEach(ArchiveReturn);
        var changed = MergeReturn(other);
        var start = SavedDate.Read(currentCycleStartTime);
        foreach (
            var known in ahead
                .Where(known => IsSameReturn(SavedDate.Read(known.currentCycleStartTime), start))
                .ToArray()
        )
        {
            changed |= MergeReturn(known);
            ahead.Remove(known);
        }

        return changed;
    }

    public void ResetCycle() => FieldMerge.Reset(this);

    /// <summary>
    /// Two devices each welcome a player back who was away from both, and one with a wrong clock does it again. Nobody can be away for long
    /// enough between them.
    /// </summary>
    public static bool IsSameReturn(DateTime mine, DateTime others) =>
        mine == others
        || (
            mine > DateTime.MinValue
            && others > DateTime.MinValue
            && (mine - others).Duration().TotalSeconds
                < ConfigController.Instance.GetConfig<WelcomeBackSettings>().returnAfterLastLoginSec
        );

    private bool MergeReturn(WelcomeBackSaveData other)
    {
        var changed = FieldMerge.MergeLaterDate(ref lastKnownLoginTime, other.lastKnownLoginTime);
        var (mine, others) = (SavedDate.Read(currentCycleStartTime), SavedDate.Read(other.currentCycleStartTime));
        if (IsSameReturn(mine, others))
        {
            return changed
                | FieldMerge.MergeLaterDate(ref currentCycleStartTime, other.currentCycleStartTime)
                | FieldMerge.MergeLaterDate(ref lastCollectedRewardTime, other.lastCollectedRewardTime)
                | FieldMerge.MergeLaterDate(ref lastDismissedTime, other.lastDismissedTime)
                | FieldMerge.Join(
                    this,
                    other,
                    nameof(currentCycleStartTime),
                    nameof(lastCollectedRewardTime),
                    nameof(lastKnownLoginTime),
                    nameof(lastDismissedTime),
                    nameof(ahead)
                );
        }

        if (others > mine)
        {
            FieldMerge.Take(this, other, nameof(lastKnownLoginTime), nameof(ahead));
            changed = true;
        }

        return changed;
    }

    private void ArchiveReturn(WelcomeBackSaveData one)
    {
        if (ahead.Find(known => known.currentCycleStartTime == one.currentCycleStartTime) is { } known)
        {
            known.MergeReturn(one);
            return;
        }

        var copy = new WelcomeBackSaveData();
        FieldMerge.Take(copy, one, nameof(ahead));
        ahead.Add(copy);
    }
}
