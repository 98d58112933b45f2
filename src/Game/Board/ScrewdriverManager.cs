namespace Lexora.Managers;

/// <summary>
/// Manages the words of the current level that are covered by planks, and the screwdrivers that remove the planks.
/// </summary>
public sealed class ScrewdriverManager : SceneSingleton<ScrewdriverManager>
{
    private Planks planks = new();

    /// <summary>Whether the player has reached the first level with planks.</summary>
    public bool Unlocked =>
        SaveManager.HasReached(ConfigController.Instance.GetConfig<GameplaySettings>().Screwdriver_UnlockLevel);

    public bool FTUECompleted => SaveManager.IsScrewdriverFTUECompleted;

    /// <summary>Loads the planks and screwdrivers of a level.</summary>
    /// <param name="shiftKey">Offset of the indices stored in the level. It is subtracted from each of them.</param>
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

    /// <summary>
    /// Collects the screwdrivers of a found category. Each removes one plank. Returns the remaining planks.
    /// </summary>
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

    [Unused]
    public bool IsSequenceIndexScrewdriver(int sequenceIndex) => planks.HasScrewdriver(sequenceIndex);

    public int GetRemainingPlanks(int sequenceIndex) => planks.RemainingPlanks(sequenceIndex);

    [Unused]
    public ScrewdriverLevelData GetCurrentLevelData() => planks.Copy();

    /// <summary>
    /// The indices of words whose screwdrivers were collected. Pass them to <see cref="RestoreFromSave"/>.
    /// </summary>
    [Unused]
    public HashSet<int> GetCollectedScrewdriverIndices() => planks.CollectedCarriers;

    [Unused]
    public void RestoreFromSave(IReadOnlySet<int> collectedScrewdriverIndices) =>
        planks.Restore(collectedScrewdriverIndices);

    [Unused]
    public void Clear()
    {
        planks = new();
        Log.Info("[ScrewdriverManager] Cleared screwdriver data.");
    }
}
