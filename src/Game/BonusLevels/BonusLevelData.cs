namespace Lexora.BonusLevels.Configs;

/// <summary>One bonus level of a collection.</summary>
public sealed class BonusLevelData
{
    public string Id = "";

    /// <summary>The main level at which it is offered.</summary>
    public int MainLevelIndex;

    /// <summary>What its archive is called.</summary>
    public string LevelName = "";

    public string LevelType = "";

    /// <summary>What it pays, as the text of a list.</summary>
    public string Reward = "";

    public IReadOnlyList<Reward>? ParsedRewards { get; set; }
}

/// <summary>The bonus levels of a player, by the main levels at which they are offered.</summary>
public sealed class BonusLevelsCollection
{
    private readonly List<BonusLevelData> _bonusLevels;

    /// <remarks>By its id a level is known as played. Without one it would pay again and again, so it is left out.</remarks>
    public BonusLevelsCollection(IEnumerable<BonusLevelData> bonusLevels)
    {
        _bonusLevels = [.. bonusLevels.Where(HasId).OrderBy(static level => level.MainLevelIndex)];
        _bonusLevels.ForEach(static level => level.ParsedRewards = BonusLevelRewards.Parse(level.Reward));
    }

    public int Count => _bonusLevels.Count;

    public BonusLevelData? GetNextBonusLevel(int mainLevelIndex, Func<string, bool>? isConsumed) =>
        Upcoming(mainLevelIndex, isConsumed).FirstOrDefault();

    /// <summary>The next levels that have an archive of their own.</summary>
    public List<BonusLevelData> GetUpcomingBonusLevels(int mainLevelIndex, int count, Func<string, bool>? isConsumed) =>
        [.. Upcoming(mainLevelIndex, isConsumed).DistinctBy(static level => level.LevelName).Take(count)];

    private IEnumerable<BonusLevelData> Upcoming(int mainLevelIndex, Func<string, bool>? isConsumed) =>
        _bonusLevels.Where(level => level.MainLevelIndex >= mainLevelIndex && isConsumed?.Invoke(level.Id) != true);

    private static bool HasId(BonusLevelData level)
    {
        if (string.IsNullOrEmpty(level.Id))
        {
            Log.Warning($"[BonusLevelsCollection] The level '{level.LevelName}' has no id, and is left out.");
            return false;
        }

        return true;
    }
}
