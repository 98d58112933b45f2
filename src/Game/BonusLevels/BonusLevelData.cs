namespace Lexora.BonusLevels.Configs;

/// <summary>A bonus level in a collection.</summary>
public sealed class BonusLevelData
{
    public string Id = "";

    /// <summary>The main level at which the bonus level is offered.</summary>
    public int MainLevelIndex;

    /// <summary>Name of the level's archive.</summary>
    public string LevelName = "";

    public string LevelType = "";

    /// <summary>The rewards as a JSON list, see <see cref="BonusLevelRewards.Parse"/>.</summary>
    public string Reward = "";

    public IReadOnlyList<Reward>? ParsedRewards { get; set; }
}

/// <summary>The bonus levels of a player, sorted by the main levels at which they are offered.</summary>
public sealed class BonusLevelsCollection
{
    private readonly List<BonusLevelData> _bonusLevels;

    /// <remarks>
    /// Levels without an ID are skipped. They couldn't be marked as used, so the player could win them again and again.
    /// </remarks>
    public BonusLevelsCollection(IEnumerable<BonusLevelData> bonusLevels)
    {
        _bonusLevels = [.. bonusLevels.Where(HasId).OrderBy(static level => level.MainLevelIndex)];
        _bonusLevels.ForEach(static level => level.ParsedRewards = BonusLevelRewards.Parse(level.Reward));
    }

    public int Count => _bonusLevels.Count;

    public BonusLevelData? GetNextBonusLevel(int mainLevelIndex, Func<string, bool>? isConsumed) =>
        Upcoming(mainLevelIndex, isConsumed).FirstOrDefault();

    /// <summary>Returns the next bonus levels, without those that share an archive with an earlier one.</summary>
    public List<BonusLevelData> GetUpcomingBonusLevels(int mainLevelIndex, int count, Func<string, bool>? isConsumed) =>
        [.. Upcoming(mainLevelIndex, isConsumed).DistinctBy(static level => level.LevelName).Take(count)];

    private IEnumerable<BonusLevelData> Upcoming(int mainLevelIndex, Func<string, bool>? isConsumed) =>
        _bonusLevels.Where(level => level.MainLevelIndex >= mainLevelIndex && isConsumed?.Invoke(level.Id) != true);

    private static bool HasId(BonusLevelData level)
    {
        if (string.IsNullOrEmpty(level.Id))
        {
            Log.Warning($"[BonusLevelsCollection] Skipped the level '{level.LevelName}' because it has no ID.");
            return false;
        }

        return true;
    }
}
