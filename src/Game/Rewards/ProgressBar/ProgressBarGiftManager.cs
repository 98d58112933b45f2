namespace Lexora.GiftProgressBar;

/// <summary>Manages the progress bar in the lobby, whose steps unlock rewards and new features.</summary>
public sealed partial class ProgressBarGiftManager
    : SceneSingleton<ProgressBarGiftManager>,
        IEventObserver<LevelUnlockAnimCompleted>
{
    private const string TAG = "[ProgressBarGift]";
    private const string RECEIVE_REASON = "progress_bar";

    [Unused]
    public bool IsFeatureEnabled => Settings.IsProgressBarGiftEnabled;

    public bool IsFeatureUnlocked => SaveManager.HasReached(Settings.progressBarGift);

    public bool HasValidConfig => Collection.RewardCount > 0;

    public bool IsFeatureAvailable => IsFeatureUnlocked && HasValidConfig;

    public bool HasPendingReward =>
        Collection.HasRewardAtIndex(SaveData.pendingRewardIndex) && !IsEmpty(SaveData.pendingRewardIndex);

    public bool IsRewardPendingPresentation => HasPendingReward;

    public bool IsRewardGranted => SaveData.pendingRewardGranted;

    /// <summary>Whether the play button shows the NEW tag.</summary>
    public bool ShowPlayButtonNewTag => SaveData.showPlayButtonNewTag;

    /// <summary>Index of the reward that the progress bar currently leads to, or -1 after the last one.</summary>
    public int CurrentRewardIndex =>
        HasPendingReward ? SaveData.pendingRewardIndex : Collection.GetNextRewardIndexAfter(PassedRewardIndex);

    public bool HasCurrentReward => CurrentRewardData != null;

    public ProgressBarRewardData? CurrentRewardData => Collection.GetRewardAtIndex(CurrentRewardIndex);

    public int? CurrentRewardLevel => Collection.GetLevelAtIndex(CurrentRewardIndex);

    public int RequiredProgress => Collection.GetRequiredProgressAtIndex(CurrentRewardIndex);

    public int CurrentProgress =>
        HasPendingReward ? RequiredProgress : Collection.GetCurrentProgressAtIndex(CurrentRewardIndex, PlayerLevel);

    public bool AllRewardsCompleted => !HasCurrentReward;

    public int PlayerLevel => SaveManager.CurrentLevel;

    public ProgressBarGiftSaveData SaveData => SaveManager.ProgressBarGift ?? new();

    /// <summary>
    /// Index of the last reward that needs no popup: it was claimed, it was reached before the progress bar was
    /// introduced, or it is empty.
    /// </summary>
    private int PassedRewardIndex
    {
        get
        {
            var index = SaveData.lastClaimedRewardIndex;
            if (!SaveData.baselineApplied)
            {
                index = Math.Max(index, Collection.GetBaselineClaimedIndex(PlayerLevel));
            }

            while (IsEmpty(index + 1))
            {
                index++;
            }

            return index;
        }
    }

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    private ProgressBarGiftCollection Collection => ConfigController.ConfigNullChecker(ref field);

    private ProgressBarGiftRewardsCollection RewardsCollection => ConfigController.ConfigNullChecker(ref field);

    /// <summary>
    /// Returns the rewards of a progress bar step, converted to the units in which they are granted and shown.
    /// </summary>
    public List<Reward> GetConsumableRewards(ProgressBarRewardData step) =>
        RewardsCollection.TryGetRewards(step.rewardID, out var rewards) ? rewards.ToConsumableRewards() : [];

    /// <summary>Whether this step of the progress bar should have a reward, but the settings contain none.</summary>
    private bool IsEmpty(int index) =>
        Collection.GetRewardAtIndex(index) is { kind: ProgressBarGiftKind.Reward } step
        && GetConsumableRewards(step).Count == 0;

    /// <summary>Removes the NEW tag after the player has pressed Play.</summary>
    public void ConsumePlayButtonNewTag()
    {
        if (SaveData.showPlayButtonNewTag)
        {
            SaveData.showPlayButtonNewTag = false;
            SaveManager.SaveProgressBarGift();
            Log.Info($"{TAG} Play button NEW tag consumed.");
            EventManager.Instance.Notify(new ProgressBarNewTagConsumedEvent());
        }
    }

    // Report the progress before selecting the next reward, so that the player first sees the full progress bar.
    public void OnNotify(LevelUnlockAnimCompleted unlocked)
    {
        if (IsFeatureAvailable)
        {
            ApplyOldPlayerBaselineIfNeeded();
            Log.Info($"{TAG} Firing progress animation after unlock anim.");
            EventManager.Instance.Notify(
                new ProgressBarProgressChangedEvent(CurrentProgress, RequiredProgress, CurrentRewardIndex)
            );
            SyncPendingRewardFromLevelProgress();
            TryLogProgressBarShown();
        }
    }

    /// <summary>
    /// Marks the next reward that the player has reached as pending, unless another one is already pending.
    /// </summary>
    public void SyncPendingRewardFromLevelProgress()
    {
        if (!IsFeatureAvailable)
        {
            return;
        }

        ApplyOldPlayerBaselineIfNeeded();
        var index = HasPendingReward
            ? -1
            : Collection.GetFirstEligibleUnclaimedRewardIndex(PassedRewardIndex, PlayerLevel);
        if (Collection.GetRewardAtIndex(index) is not { } step)
        {
            return;
        }

        SaveData.SetPendingReward(index);
        SaveManager.SaveProgressBarGift();
        Log.Info(
            $"{TAG} Reward became pending from level progress. rewardIndex={index}, unlockLevel={step.unlockLevel}, id={step.rewardID}, kind={step.kind}"
        );
        EventManager.Instance.Notify(new ProgressBarCompletedEvent(index, step.kind));
    }

    protected override void OnStarted()
    {
        ValidateAndRecover();
        SyncPendingRewardFromLevelProgress();
        TryLogProgressBarShown();
    }

    /// <summary>
    /// Marks all rewards up to the player's level as claimed when the progress bar becomes available to them for the
    /// first time.
    /// </summary>
    private void ApplyOldPlayerBaselineIfNeeded()
    {
        var save = SaveData;
        if (save.baselineApplied)
        {
            return;
        }

        save.lastClaimedRewardIndex = Math.Max(
            save.lastClaimedRewardIndex,
            Collection.GetBaselineClaimedIndex(PlayerLevel)
        );
        if (save.pendingRewardIndex <= save.lastClaimedRewardIndex)
        {
            save.ClearPendingReward();
        }

        save.baselineApplied = true;
        SaveManager.SaveProgressBarGift();
        Log.Info(
            $"{TAG} Existing-player baseline applied: playerLevel={PlayerLevel}, lastClaimedRewardIndex={save.lastClaimedRewardIndex}."
        );
    }

    /// <summary>
    /// Corrects saved indices that became invalid because the settings of the progress bar have changed or two saves
    /// were merged.
    /// </summary>
    private void ValidateAndRecover()
    {
        if (!HasValidConfig)
        {
            Log.Warning($"{TAG} Config missing or empty. Feature will be inactive.");
            return;
        }

        var save = SaveData;
        if (save.lastClaimedRewardIndex < -1)
        {
            save.lastClaimedRewardIndex = -1;
            SaveManager.SaveProgressBarGift();
            Log.Warning($"{TAG} Invalid lastClaimedRewardIndex detected. Resetting to -1.");
        }

        if (
            save.pendingRewardIndex != -1
            && (!HasPendingReward || save.pendingRewardIndex <= save.lastClaimedRewardIndex)
        )
        {
            Log.Warning(
                HasPendingReward
                    ? $"{TAG} Pending reward index is already claimed. Clearing pending reward."
                    : $"{TAG} Invalid pendingRewardIndex detected. Clearing pending reward."
            );
            save.ClearPendingReward();
            SaveManager.SaveProgressBarGift();
        }

        Collection.ValidateConfig();
    }

    /// <summary>Reports each reward to analytics when the progress bar shows it for the first time.</summary>
    private void TryLogProgressBarShown()
    {
        var save = SaveData;
        var index = CurrentRewardIndex;
        if (!IsFeatureAvailable || CurrentRewardData is not { } step || index <= save.lastShownRewardIndex)
        {
            return;
        }

        save.lastShownRewardIndex = index;
        SaveManager.SaveProgressBarGift();
        AnalyticsHelpers.Send<ProgressBarShownAnalyticsEvent, ProgressBarShownEventData>(() =>
            new(
                ProgressBarAnalyticsHelper.GetTargetType(step.kind),
                ProgressBarAnalyticsHelper.GetTargetName(step),
                PlayerLevel,
                RequiredProgress
            )
        );
        Log.Info($"{TAG} Analytics: progress_bar_shown for rewardIndex={index}");
    }
}
