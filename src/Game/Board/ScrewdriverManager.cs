namespace Lexora.Managers;

/// <summary>The boarded words of the level in play and the screwdrivers that free them.</summary>
public sealed class ScrewdriverManager : SceneSingleton<ScrewdriverManager>
{
    private Planks planks = new();

    /// <summary>Whether the player has come to the levels with planks.</summary>
    public bool Unlocked =>
        SaveManager.HasReached(ConfigController.Instance.GetConfig<GameplaySettings>().Screwdriver_UnlockLevel);

    public bool FTUECompleted => SaveManager.IsScrewdriverFTUECompleted;

    /// <summary>Reads the planks of a level.</summary>
    /// <param name="shiftKey">What the level adds to every stored index.</param>
    public ScrewdriverLevelData GetScrewdriverData(Level? level, int currentSequenceIndex, int shiftKey)
    {
        planks = new();
        if (!Unlocked)
        {
            Log.Info("[ScrewdriverManager] Screwdriver mechanic disabled by GameplaySettings for current level.");
        }
        else if (level?.HasScrewdriverLayout() != true)
        {
            Log.Info("[ScrewdriverManager] No screwdriver data for this level.");
        }
        else
        {
            planks = new(level, currentSequenceIndex, shiftKey, Log.Info, Log.Warning);
        }

        return planks.Copy();
    }

    /// <summary>Collects the screwdrivers of a found category, each of which takes a plank off. Answers what is left.</summary>
    public ScrewdriverLevelData UpdateAfterCategoryCompletion(string categoryName)
    {
        if (Unlocked)
        {
            planks.Collect(categoryName);
        }
        else
        {
            planks = new();
        }

        return planks.Copy();
    }

    public bool IsSequenceIndexBoarded(int sequenceIndex) => GetRemainingPlanks(sequenceIndex) > 0;

    public bool IsSequenceIndexScrewdriver(int sequenceIndex) => planks.HasScrewdriver(sequenceIndex);

    public int GetRemainingPlanks(int sequenceIndex) => planks.RemainingPlanks(sequenceIndex);

    public ScrewdriverLevelData GetCurrentLevelData() => planks.Copy();

    /// <summary>The words whose screwdrivers are collected, for <see cref="RestoreFromSave"/>.</summary>
    public HashSet<int> GetCollectedScrewdriverIndices() => planks.CollectedCarriers;

    public void RestoreFromSave(IReadOnlySet<int> collectedScrewdriverIndices) =>
        planks.Restore(collectedScrewdriverIndices);

    public void Clear()
    {
        planks = new();
        Log.Info("[ScrewdriverManager] Cleared screwdriver data.");
    }
}
