namespace Lexora.Configs;

/// <summary>Saved state of the return gifts. A "return" is one cycle of gifts after a long absence.</summary>
public sealed class WelcomeBackSaveData
{
    /// <summary>Number of the last day in the current cycle whose gift was collected, or 0.</summary>
    public int currentClaimedDayIndex;

    [Unused]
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
    /// Earlier cycles of gifts whose saved start is after that of the current cycle, because the clock was wrong at one
    /// of the two starts. They are kept so that a sync with another device can't make their gifts available again.
    /// </summary>
    public List<WelcomeBackSaveData> ahead = [];

    public bool HasActiveCycle => currentCycleStartTime.Length > 0 && !isDismissed;

    /// <summary>Starts a new cycle of gifts.</summary>
    public void StartReturn(DateTime now)
    {
        if (SavedDate.Read(currentCycleStartTime) > now)
        {
            ArchiveReturn(this);
        }

        FieldMerge.Reset(this, nameof(ahead));
        currentCycleStartTime = SavedDate.Write(now);
    }

    /// <summary>
    /// Merges the state from another save. The cycle of gifts that started later becomes the current one. Returns
    /// whether anything changed.
    /// </summary>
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
    /// Whether two start times belong to the same return. Two devices can each detect it, and a device with a wrong
    /// clock can detect it twice. Starts that are closer together than the required absence can't be separate returns.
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
        var mine = SavedDate.Read(currentCycleStartTime);
        var others = SavedDate.Read(other.currentCycleStartTime);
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

    private void ArchiveReturn(WelcomeBackSaveData other)
    {
        if (ahead.Find(known => known.currentCycleStartTime == other.currentCycleStartTime) is { } known)
        {
            known.MergeReturn(other);
            return;
        }

        var copy = new WelcomeBackSaveData();
        FieldMerge.Take(copy, other, nameof(ahead));
        ahead.Add(copy);
    }
}
