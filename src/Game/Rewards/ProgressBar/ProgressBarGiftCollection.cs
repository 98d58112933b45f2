namespace Lexora.GiftProgressBar;

/// <summary>The steps of the progress bar, in ascending order of their levels.</summary>
public sealed class ProgressBarGiftCollection : AbstractConfig
{
    private const string TAG = "[ProgressBarGiftCollection]";

    private const int FirstLevel = 1;

    public List<ProgressBarRewardData> rewards = [];

    public IReadOnlyList<ProgressBarRewardData> Rewards => rewards;

    public int RewardCount => rewards.Count;

    public override void ApplyJson(string json) => ApplyJson<List<ProgressBarRewardData>>(json, rows => rewards = rows);

    public ProgressBarRewardData? GetRewardAtIndex(int index) => HasRewardAtIndex(index) ? rewards[index] : null;

    public bool HasRewardAtIndex(int index) => index >= 0 && index < rewards.Count;

    /// <summary>
    /// Returns the level at which the player reaches a step of the progress bar; null if the step doesn't exist or is
    /// skipped.
    /// </summary>
    public int? GetLevelAtIndex(int index) => HasRewardAtIndex(index) ? FindLevels()[index] : null;

    /// <summary>
    /// Returns the number of levels between the previous step of the progress bar and the one at this index.
    /// </summary>
    public int GetRequiredProgressAtIndex(int index) =>
        GetLevelAtIndex(index) is { } level ? level - GetStartLevel(index) : 0;

    public int GetCurrentProgressAtIndex(int index, int playerLevel) =>
        Math.Clamp(playerLevel - GetStartLevel(index), 0, GetRequiredProgressAtIndex(index));

    /// <summary>
    /// Returns the index of the next reward after the given index, or -1 if there is none. Pass -1 to get the first
    /// reward.
    /// </summary>
    public int GetNextRewardIndexAfter(int index) =>
        index >= -1 && index < rewards.Count ? FindLevels().FindIndex(index + 1, static level => level != null) : -1;

    /// <summary>Returns the index of the first reward that the player has reached but not claimed, or -1.</summary>
    public int GetFirstEligibleUnclaimedRewardIndex(int lastClaimedRewardIndex, int playerLevel)
    {
        var first = Math.Max(0, lastClaimedRewardIndex + 1);
        return first < rewards.Count ? FindLevels().FindIndex(first, level => level <= playerLevel) : -1;
    }

    /// <summary>Returns the index of the last reward at or below the player's level, or -1.</summary>
    public int GetBaselineClaimedIndex(int playerLevel) => FindLevels().FindLastIndex(level => level <= playerLevel);

    /// <summary>Logs invalid steps of the progress bar. Returns whether all steps are valid.</summary>
    public bool ValidateConfig()
    {
        if (rewards.Count == 0)
        {
            Log.Warning($"{TAG} No reward entries configured.");
            return false;
        }

        var isValid = true;
        var previous = 0;
        foreach (var (index, step) in rewards.Index())
        {
            if (!step.IsValid())
            {
                isValid = false;
                Log.Error(
                    $"{TAG} Reward entry at index {index} is invalid: rewardID={step.rewardID}, kind={step.kind}, unlockLevel={step.unlockLevel}, "
                        + $"displayTitleKey='{step.displayTitleKey}', displayDescriptionKey='{step.displayDescriptionKey}'"
                );
            }

            if (step.unlockLevel <= previous)
            {
                isValid = false;
                Log.Error(
                    $"{TAG} Reward entry at index {index} has non-increasing unlockLevel={step.unlockLevel}. Previous unlock level was {previous}."
                );
            }

            previous = step.unlockLevel;
        }

        return isValid;
    }

    private int GetStartLevel(int index) =>
        FindLevels().Take(index).LastOrDefault(static level => level != null) ?? FirstLevel;

    /// <summary>
    /// Returns the level at which the player reaches each step of the progress bar. If a step is configured with a
    /// lower level than the previous step, both are reached together. If its level is higher than those of the
    /// following steps, it would block them, so it is skipped and its level is null.
    /// </summary>
    private List<int?> FindLevels()
    {
        // The valid steps are the longest subsequence in which the levels never decrease.
        var sequences = new List<ProgressBarRewardData[]>();
        foreach (var step in rewards)
        {
            sequences.Add([
                .. sequences
                    .Where(steps => steps[^1].unlockLevel <= step.unlockLevel)
                    .MaxBy(static steps => steps.Length)
                    ?? [],
                step,
            ]);
        }

        var validSteps = sequences.MaxBy(static steps => steps.Length);
        var level = FirstLevel;
        return rewards.ConvertAll(step =>
            step.unlockLevel <= level || validSteps!.Contains(step)
                ? level = Math.Max(level, step.unlockLevel)
                : (int?)null
        );
    }
}
