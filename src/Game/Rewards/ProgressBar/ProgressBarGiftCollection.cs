namespace Lexora.GiftProgressBar;

/// <summary>The steps of the progress bar, each at a higher level than the one before.</summary>
public sealed class ProgressBarGiftCollection : AbstractConfig
{
    private const string TAG = "[ProgressBarGiftCollection]";

    public List<ProgressBarRewardData> rewards = [];

    public IReadOnlyList<ProgressBarRewardData> Rewards => rewards;

    public int RewardCount => rewards.Count;

    public override void ApplyJson(string json) =>
        ApplyJson<List<ProgressBarRewardData?>>(json, rows => rewards = [.. rows.OfType<ProgressBarRewardData>()]);

    public ProgressBarRewardData? GetRewardAtIndex(int index) => HasRewardAtIndex(index) ? rewards[index] : null;

    public bool HasRewardAtIndex(int index) => index >= 0 && index < rewards.Count;

    /// <summary>Levels from the step before to this one.</summary>
    public int GetRequiredProgressAtIndex(int index) =>
        GetRewardAtIndex(index) is { } step ? Math.Max(0, step.unlockLevel - StartOf(index)) : 0;

    public int GetCurrentProgressAtIndex(int index, int playerLevel) =>
        Math.Clamp(playerLevel - StartOf(index), 0, GetRequiredProgressAtIndex(index));

    public int GetNextRewardIndexAfter(int index) => HasRewardAtIndex(index + 1) ? index + 1 : -1;

    /// <summary>The first step that the player has reached and not yet taken.</summary>
    public int GetFirstEligibleUnclaimedRewardIndex(int lastClaimedRewardIndex, int playerLevel)
    {
        var first = Math.Max(0, lastClaimedRewardIndex + 1);
        return first < rewards.Count ? rewards.FindIndex(first, step => step.unlockLevel <= playerLevel) : -1;
    }

    /// <summary>The last step that a player of this level has behind.</summary>
    public int GetBaselineClaimedIndex(int playerLevel) => rewards.FindLastIndex(step => step.unlockLevel <= playerLevel);

    /// <summary>Tells the log what is wrong with the steps.</summary>
    public bool ValidateConfig()
    {
        if (rewards.Count == 0)
        {
            Log.Warning($"{TAG} No reward entries configured.");
            return false;
        }

        var (isSound, previous) = (true, 0);
        foreach (var (index, step) in rewards.Index())
        {
            if (!step.IsValid())
            {
                isSound = false;
                Log.Error($"{TAG} Reward entry at index {index} is invalid: rewardID={step.rewardID}, kind={step.kind}, unlockLevel={step.unlockLevel}, "
                    + $"displayTitleKey='{step.displayTitleKey}', displayDescriptionKey='{step.displayDescriptionKey}'");
            }

            if (step.unlockLevel <= previous)
            {
                isSound = false;
                Log.Error($"{TAG} Reward entry at index {index} has non-increasing unlockLevel={step.unlockLevel}. Previous unlock level was {previous}.");
            }

            previous = step.unlockLevel;
        }

        return isSound;
    }

    private int StartOf(int index) => GetRewardAtIndex(index - 1)?.unlockLevel ?? 1;
}
