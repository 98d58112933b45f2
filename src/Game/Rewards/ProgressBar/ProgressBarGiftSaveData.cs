namespace Lexora.Configs;

/// <summary>Saved state of the progress bar. An index of -1 means none.</summary>
public sealed class ProgressBarGiftSaveData
{
    public int lastClaimedRewardIndex = -1;
    public int pendingRewardIndex = -1;
    public bool pendingRewardGranted;
    public bool showPlayButtonNewTag;
    public int lastShownRewardIndex = -1;
    public bool baselineApplied;

    public ProgressBarGiftSaveData Merge(ProgressBarGiftSaveData? other)
    {
        if (other != null)
        {
            pendingRewardGranted = other.pendingRewardIndex.CompareTo(pendingRewardIndex) switch
            {
                > 0 => other.pendingRewardGranted,
                0 => pendingRewardGranted || other.pendingRewardGranted,
                _ => pendingRewardGranted,
            };
        }

        FieldMerge.Join(this, other, nameof(pendingRewardGranted));
        if (pendingRewardIndex <= lastClaimedRewardIndex)
        {
            // The pending reward has already been claimed in one of the merged saves, so don't present it again.
            ClearPendingReward();
        }

        return this;
    }

    public void SetPendingReward(int index)
    {
        pendingRewardIndex = index;
        pendingRewardGranted = false;
    }

    public void ClearPendingReward() => SetPendingReward(-1);

    public void MarkPendingRewardClaimed()
    {
        lastClaimedRewardIndex = Math.Max(lastClaimedRewardIndex, pendingRewardIndex);
        ClearPendingReward();
    }

    [Unused]
    public void Reset() => FieldMerge.Reset(this);
}
