namespace Lexora.GiftProgressBar;

/// <content>A step that was reached is paid when it is shown, and is behind the player when that was closed.</content>
public sealed partial class ProgressBarGiftManager
{
    private bool presentationInProgress;

    /// <summary>Whether the player has come to a gift that is the next thing to be shown.</summary>
    public bool IsGiftNext =>
        IsFeatureAvailable
        && SaveData.baselineApplied
        && CurrentRewardData is { kind: ProgressBarGiftKind.Reward } step
        && CurrentRewardLevel <= PlayerLevel
        && GetConsumableRewards(step).Count > 0;

    /// <summary>Shows what the player has reached before another level begins.</summary>
    public bool TryPresentRewardNow()
    {
        SyncPendingRewardFromLevelProgress();

        // The one before may still be on its way out.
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

    /// <summary>Pays the waiting step, once.</summary>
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
            return true;
        }

        save.pendingRewardGranted = true;
        var rewards = GetConsumableRewards(step);
        RewardGranter.Grant(rewards, RECEIVE_REASON);
        SaveManager.SaveProgressBarGift();
        Log.Info($"{TAG} Granted {rewards.Count} reward(s) for step id={step.rewardID} (kind={step.kind}).");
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

    /// <summary>The player has seen it, and the bar leads on to the next step.</summary>
    public void OnPresentationComplete()
    {
        presentationInProgress = false;
        if (!HasPendingReward || CurrentRewardData is not { } step)
        {
            return;
        }

        TryGrantCurrentReward();
        var (save, index) = (SaveData, CurrentRewardIndex);
        save.showPlayButtonNewTag = true;
        save.MarkPendingRewardClaimed();
        SaveManager.SaveProgressBarGift();
        Log.Info($"{TAG} Presentation complete for rewardIndex={index}. NEW tag enabled.");
        EventManager.Instance.Notify(new ProgressBarRewardPresentationCompleteEvent(index, step.kind));
        SyncPendingRewardFromLevelProgress();
        TryLogProgressBarShown();
    }

    /// <summary>What the path gives at the same level lies in the same box.</summary>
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
            OnPresentationComplete
        );
        return true;
    }

    private bool ShowNewFeature(ProgressBarRewardData step)
    {
        if (PopUpsManager.ShowPopUp<ProgressBarGiftPopup>() is not { } news)
        {
            Log.Error($"{TAG} Failed to show ProgressBarGiftPopup.");
            return false;
        }

        news.Initialize(step);
        return true;
    }
}
