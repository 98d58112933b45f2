namespace Lexora.GiftProgressBar;

/// <summary>The steps of the progress bar, each at a higher level than the one before.</summary>
public sealed class ProgressBarGiftCollection : AbstractConfig
{
    private const string TAG = "[ProgressBarGiftCollection]";

    /// <summary>The level with which every player begins.</summary>
    private const int First = 1;

    public List<ProgressBarRewardData> rewards = [];

    public IReadOnlyList<ProgressBarRewardData> Rewards => rewards;

    public int RewardCount => rewards.Count;

    public override void ApplyJson(string json) => ApplyJson<List<ProgressBarRewardData>>(json, rows => rewards = rows);

    public ProgressBarRewardData? GetRewardAtIndex(int index) => HasRewardAtIndex(index) ? rewards[index] : null;

    public bool HasRewardAtIndex(int index) => index >= 0 && index < rewards.Count;

    /// <summary>The level at which a step is reached; none for one that is no step or is passed over.</summary>
    public int? GetLevelAtIndex(int index) => HasRewardAtIndex(index) ? FindLevels()[index] : null;

    /// <summary>Levels from the step before to this one.</summary>
    public int GetRequiredProgressAtIndex(int index) =>
        GetLevelAtIndex(index) is { } level ? level - GetStartLevel(index) : 0;

    public int GetCurrentProgressAtIndex(int index, int playerLevel) =>
        Math.Clamp(playerLevel - GetStartLevel(index), 0, GetRequiredProgressAtIndex(index));

    /// <summary>The index of the next reward, or -1 if there is none. Pass -1 to get the first one.</summary>
    public int GetNextRewardIndexAfter(int index) =>
        index >= -1 && index < rewards.Count ? FindLevels().FindIndex(index + 1, static level => level != null) : -1;

    /// <summary>The first step that the player has reached and not yet taken.</summary>
    public int GetFirstEligibleUnclaimedRewardIndex(int lastClaimedRewardIndex, int playerLevel)
    {
        var first = Math.Max(0, lastClaimedRewardIndex + 1);
        return first < rewards.Count ? FindLevels().FindIndex(first, level => level <= playerLevel) : -1;
    }

    /// <summary>The last step that a player of this level has behind.</summary>
    public int GetBaselineClaimedIndex(int playerLevel) => FindLevels().FindLastIndex(level => level <= playerLevel);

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
                Log.Error(
                    $"{TAG} Reward entry at index {index} is invalid: rewardID={step.rewardID}, kind={step.kind}, unlockLevel={step.unlockLevel}, "
                        + $"displayTitleKey='{step.displayTitleKey}', displayDescriptionKey='{step.displayDescriptionKey}'"
                );
            }

            if (step.unlockLevel <= previous)
            {
                isSound = false;
                Log.Error(
                    $"{TAG} Reward entry at index {index} has non-increasing unlockLevel={step.unlockLevel}. Previous unlock level was {previous}."
                );
            }

            previous = step.unlockLevel;
        }

        return isSound;
    }

    private int GetStartLevel(int index) =>
        FindLevels().Take(index).LastOrDefault(static level => level != null) ?? First;

    /// <summary>
    /// Whoever takes a step has those above it behind, so none comes before them. One whose level lies above those of the steps that
    /// follow would keep them from the player, and is passed over.
    /// </summary>
    private List<int?> FindLevels()
    {
        // Of the lines of steps that rise, the longest has no slip in it.
        var lines = new List<ProgressBarRewardData[]>();
        foreach (var step in rewards)
        {
            lines.Add([
                .. lines.Where(line => line[^1].unlockLevel <= step.unlockLevel).MaxBy(static line => line.Length)
                    ?? [],
                step,
            ]);
        }

        var (sound, level) = (lines.MaxBy(static line => line.Length), First);
        return rewards.ConvertAll(step =>
            step.unlockLevel <= level || sound!.Contains(step) ? level = Math.Max(level, step.unlockLevel) : (int?)null
        );
    }
}
