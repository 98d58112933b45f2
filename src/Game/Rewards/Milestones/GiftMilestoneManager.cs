using System.Diagnostics.CodeAnalysis;

namespace Lexora.Rewards;

/// <summary>
/// Grants gifts for reaching certain levels, as soon as the player has won the level before. The gifts are shown later,
/// in the lobby.
/// </summary>
public sealed class GiftMilestoneManager : SceneSingleton<GiftMilestoneManager>, IEventObserver<LevelCompletedEvent>
{
    public const string LEVEL_MILESTONE_RECEIVE_REASON = "level_milestone";

    private bool _justClaimedMilestoneReward;
    private int _lastClaimedMilestoneId;

    private GameplaySettings _gameplaySettings => ConfigController.ConfigNullChecker(ref field);

    private GiftMilestoneCollection _collection => ConfigController.ConfigNullChecker(ref field);

    private GiftMilestoneRewardsCollection _rewardsCollection => ConfigController.ConfigNullChecker(ref field);

    public bool IsFeatureEnabled() => _gameplaySettings.GiftLevelEnabled;

    public bool IsFeatureEnabledForPlayer(int playerLevel) =>
        IsFeatureEnabled() && playerLevel >= _gameplaySettings.GiftLevelUnlock;

    public bool HasRewards(int milestoneId) => TryGetRewardsForMilestone(milestoneId, out _);

    public bool IsClaimed(int milestoneId) =>
        SaveManager.GiftMilestone?.claimedMilestoneIds.Contains(milestoneId) == true;

    /// <summary>
    /// Whether the level is shown as a gift on the level path. True even after the gift was collected.
    /// </summary>
    public bool IsMilestoneLevel(int level) =>
        IsFeatureEnabledForPlayer(level)
        && _collection.Milestones.Any(milestone =>
            milestone.isActive && milestone.level == level && HasRewards(milestone.milestoneId)
        );

    /// <summary>Finds the next uncollected gift at or after the player's level.</summary>
    public bool TryGetNextUnclaimedMilestone(int playerLevel, [NotNullWhen(true)] out GiftMilestoneConfig? milestone) =>
        TryFindUnclaimed(playerLevel, found => found.level >= playerLevel, out milestone);

    public bool TryGetReachedUnclaimedMilestone(
        int reachedLevel,
        [NotNullWhen(true)] out GiftMilestoneConfig? milestone
    ) => TryFindUnclaimed(reachedLevel, found => found.level == reachedLevel, out milestone);

    public bool TryGetMilestone(int milestoneId, [NotNullWhen(true)] out GiftMilestoneConfig? milestone) =>
        (milestone = _collection.Milestones.FirstOrDefault(known => known.IsValid && known.milestoneId == milestoneId))
        != null;

    /// <summary>Returns the rewards with their amounts as in the table. Ad-free time is in minutes.</summary>
    public bool TryGetRewardsForMilestone(int milestoneId, [NotNullWhen(true)] out List<Reward>? rewards) =>
        (rewards = _rewardsCollection.Rewards.FirstOrDefault(gift => gift.milestoneID == milestoneId)?.rewards)
            is { Count: > 0 };

    public bool ClaimAndApply(GiftMilestoneConfig? milestone)
    {
        if (
            milestone is not { IsValid: true }
            || IsClaimed(milestone.milestoneId)
            || !TryGetRewardsForMilestone(milestone.milestoneId, out var rewards)
        )
        {
            return false;
        }

        MarkClaimed(milestone.milestoneId);
        RewardGranter.Grant(rewards.ToConsumableRewards(), LEVEL_MILESTONE_RECEIVE_REASON);
        return true;
    }

    public void MarkClaimed(int milestoneId)
    {
        if (SaveManager.GiftMilestone is { } save && !save.claimedMilestoneIds.Contains(milestoneId))
        {
            save.claimedMilestoneIds.Add(milestoneId);
            SaveManager.SaveGiftMilestone();
        }
    }

    public bool TryClaimReachedMilestone(int reachedLevel)
    {
        if (!TryGetReachedUnclaimedMilestone(reachedLevel, out var milestone) || !ClaimAndApply(milestone))
        {
            return false;
        }

        // Skip the presentation of a previous gift if the player hasn't been in the lobby since. Its rewards are
        // already granted.
        TryConsumeJustClaimedMilestone(out _);
        _justClaimedMilestoneReward = true;
        _lastClaimedMilestoneId = milestone.milestoneId;
        UnseenRewards.Instance.HoldBack(GetRewards(milestone.milestoneId).ToConsumableRewards(), () =>
            _justClaimedMilestoneReward
        );
        return true;
    }

    /// <summary>Returns the milestone that was just reached, and marks it as shown.</summary>
    public bool TryConsumeJustClaimedMilestone(out int milestoneId)
    {
        milestoneId = _lastClaimedMilestoneId;
        if (!_justClaimedMilestoneReward)
        {
            return false;
        }

        _justClaimedMilestoneReward = false;
        return true;
    }

    /// <summary>Shows the gift that was just reached. Returns null if there is none or it was shown before.</summary>
    public PopUp? ShowReached() =>
        TryConsumeJustClaimedMilestone(out var reached)
        && TryShowRewardMilestonePopUp(reached, "Milestone Reward", out var gift)
            ? gift
            : null;

    /// <summary>Shows rewards that have already been granted.</summary>
    public bool TryShowRewardMilestonePopUp(int milestoneId, string reason, [NotNullWhen(true)] out PopUp? popUp)
    {
        popUp = null;
        if (
            !TryGetMilestone(milestoneId, out var milestone)
            || !TryGetRewardsForMilestone(milestoneId, out var rewards)
            || PopUpsManager.ShowPopUp(PopUpType.Gift) is not GiftPopup gift
        )
        {
            return false;
        }

        gift.Initialize(rewards.ToConsumableRewards(), null);
        SendRewardCollected(milestone, rewards);
        popUp = gift;
        return true;
    }

    /// <summary>
    /// Returns the rewards of the gift that was just reached, and marks it as shown. Used if the progress bar has a
    /// gift at the same level, so that one popup shows both. Empty if no gift was reached.
    /// </summary>
    public IEnumerable<Reward> ConsumeReachedRewards()
    {
        if (!TryConsumeJustClaimedMilestone(out var reached) || !TryGetMilestone(reached, out var milestone))
        {
            return [];
        }

        var rewards = GetRewards(reached);
        SendRewardCollected(milestone, rewards);
        return rewards.ToConsumableRewards();
    }

    // The player's level increases only after this event, so calculate the new level from the one that was loaded.
    // Don't use the number in the level's record, which is lower than the player's level when levels repeat.
    public void OnNotify(LevelCompletedEvent completed)
    {
        if (completed.gameType == GameType.MainGame && LevelManager.Instance.CurrentLoadedLevel != null)
        {
            SendAvailability();
            TryClaimReachedMilestone(LevelManager.Instance.MainLevelIndexAtLoad + 1);
        }
    }

    protected override void OnStarted() => SendAvailability();

    private void SendRewardCollected(GiftMilestoneConfig milestone, List<Reward> rewards)
    {
        var next = TryGetNextUnclaimedMilestone(milestone.level, out var ahead) ? ahead.level : (int?)null;
        var hints = rewards.Sum(RewardType.Hints);
        var coins = rewards.Sum(RewardType.Coins);
        AnalyticsHelpers.Send<LevelMilestoneRewardCollectedAnalyticsEvent, LevelMilestoneRewardCollectedEventData>(() =>
            new(milestone.level, next, hints, coins)
        );
        Log.Info(
            $"[GiftMilestoneAnalytics] level_milestone_reward_collected level={milestone.level} "
                + $"next_milestone={next?.ToString(CultureInfo.InvariantCulture) ?? "null"} hint={hints} coins={coins}"
        );
    }

    private List<Reward> GetRewards(int milestoneId) =>
        TryGetRewardsForMilestone(milestoneId, out var rewards) ? rewards : [];

    private void SendAvailability() =>
        Numbers.SendUserProperty(UserPropertyKeys.LEVEL_MILESTONE_AVAILABLE, IsFeatureEnabled());

    private bool TryFindUnclaimed(
        int playerLevel,
        Func<GiftMilestoneConfig, bool> isMatch,
        [NotNullWhen(true)] out GiftMilestoneConfig? milestone
    )
    {
        milestone = !IsFeatureEnabledForPlayer(playerLevel)
            ? null
            : _collection
                .Milestones.Where(found =>
                    found.IsValid && isMatch(found) && HasRewards(found.milestoneId) && !IsClaimed(found.milestoneId)
                )
                .OrderBy(static found => found.level)
                .ThenBy(static found => found.milestoneId)
                .FirstOrDefault();
        return milestone != null;
    }
}
