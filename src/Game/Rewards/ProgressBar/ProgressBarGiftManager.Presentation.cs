namespace Lexora.GiftProgressBar;

/// <content>
/// Shows the rewards and features that the player has reached on the progress bar. The reward is granted when its popup
/// opens, and the bar continues when the popup closes.
/// </content>
public sealed partial class ProgressBarGiftManager
{
    private bool presentationInProgress;

    /// <summary>
    /// Whether the player has reached a reward or feature on the progress bar that hasn't been shown yet.
    /// </summary>
    public bool IsStepReached => IsFeatureAvailable && SaveData.baselineApplied && CurrentRewardLevel <= PlayerLevel;

    /// <summary>
    /// Whether the next reached step of the progress bar has a reward, and doesn't introduce a new feature.
    /// </summary>
    public bool IsGiftNext =>
        IsStepReached
        && CurrentRewardData is { kind: ProgressBarGiftKind.Reward } step
        && GetConsumableRewards(step).Count > 0;

    /// <summary>
    /// Shows a reached reward or feature before the next level starts. Returns whether its popup is open.
    /// </summary>
    public bool TryPresentRewardNow()
    {
        SyncPendingRewardFromLevelProgress();

        // Also return true while the popup of the previous reward is still closing. The pending reward is shown after
        // it.
        return (HasPendingReward && (PopUpsManager.IsOpen<GiftPopup>() || PopUpsManager.IsOpen<ProgressBarGiftPopup>()))
            || TryShowCurrentRewardPopup();
    }

    public bool TryShowCurrentRewardPopup()
    {
        if (!HasPendingReward || CurrentRewardData is not { } step)
        {
            return false;
        }

        if (presentationInProgress)
        {
            Log.Warning($"{TAG} Presentation already in progress.");
            return false;
        }

        return presentationInProgress = step.kind == ProgressBarGiftKind.Reward ? ShowGift(step) : ShowNewFeature(step);
    }

    /// <summary>Grants the pending reward, unless it was already granted. Returns false if there is none.</summary>
    public bool TryGrantCurrentReward()
    {
        var save = SaveData;
        if (!HasPendingReward || CurrentRewardData is not { } step)
        {
            Log.Warning($"{TAG} No reward pending presentation.");
            return false;
        }

        if (save.pendingRewardGranted)
        {
            Log.Warning($"{TAG} Reward already granted at rewardIndex={CurrentRewardIndex}. Skipping.");
            return true;
        }

        save.pendingRewardGranted = true;
        var rewards = GetConsumableRewards(step);
        RewardGranter.Grant(rewards, RECEIVE_REASON);
        SaveManager.SaveProgressBarGift();
        Log.Info(
            rewards.Count > 0
                ? $"{TAG} Granted {rewards.Count} reward(s) for step id={step.rewardID} (kind={step.kind})."
                : $"{TAG} No consumable rewards configured for step id={step.rewardID} (kind={step.kind})."
        );
        AnalyticsHelpers.Send<ProgressBarTargetUnlockedAnalyticsEvent, ProgressBarTargetUnlockedEventData>(() =>
            new(
                ProgressBarAnalyticsHelper.GetTargetType(step.kind),
                ProgressBarAnalyticsHelper.GetTargetName(step),
                PlayerLevel,
                RequiredProgress,
                rewards.Sum(RewardType.Hints)
            )
        );
        EventManager.Instance.Notify(new ProgressBarRewardGrantedEvent(CurrentRewardIndex, step.kind));
        return true;
    }

    /// <summary>
    /// Marks the pending reward as claimed after the player has closed its popup, and continues with the next one.
    /// </summary>
    public void OnPresentationComplete()
    {
        presentationInProgress = false;
        if (!HasPendingReward || CurrentRewardData is not { } step)
        {
            return;
        }

        if (!IsRewardGranted)
        {
            TryGrantCurrentReward();
        }

        var save = SaveData;
        var index = CurrentRewardIndex;
        save.showPlayButtonNewTag = true;
        save.MarkPendingRewardClaimed();
        SaveManager.SaveProgressBarGift();
        Log.Info($"{TAG} Presentation complete for rewardIndex={index}. NEW tag enabled.");
        EventManager.Instance.Notify(new ProgressBarRewardPresentationCompleteEvent(index, step.kind));
        SyncPendingRewardFromLevelProgress();
        TryLogProgressBarShown();
    }

    /// <summary>Shows the reward, together with the milestone gift of the same level if there is one.</summary>
    private bool ShowGift(ProgressBarRewardData step)
    {
        var rewards = GetConsumableRewards(step);
        if (rewards.Count == 0)
        {
            Log.Error($"{TAG} Reward step id={step.rewardID} has no rewards configured.");
            return false;
        }

        if (PopUpsManager.ShowPopUp(PopUpType.Gift) is not GiftPopup gift)
        {
            Log.Error($"{TAG} Failed to show GiftPopup for reward step id={step.rewardID}.");
            return false;
        }

        UnseenRewards.Instance.HoldBack(rewards);
        TryGrantCurrentReward();
        gift.Initialize(
            rewards.Concat(GiftMilestoneManager.Instance.ConsumeReachedRewards()).MergeByType(),
            OnPresentationComplete,
            "gift sky"
        );
        return true;
    }

    private bool ShowNewFeature(ProgressBarRewardData step)
    {
        if (PopUpsManager.ShowPopUp<ProgressBarGiftPopup>() is not { } popUp)
        {
            Log.Error($"{TAG} Failed to show ProgressBarGiftPopup.");
            return false;
        }

        popUp.Initialize(step);
        return true;
    }
}
