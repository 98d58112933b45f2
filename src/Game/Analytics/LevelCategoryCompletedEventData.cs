namespace Lexora.Analytics;

/// <summary>What analytics learns of a found category: the level, how far the player has come in it, and what it took.</summary>
public sealed record LevelCategoryCompletedEventData
{
    public int level;
    public int levelLocaleNumber;
    public string levelId = "";
    public string levelStartId = "";
    public string levelType = "";
    public string? levelDifficulty;
    public int wordsTotalNumber;
    public int categoriesTotalNumber;
    public int wordsCompletedNumber;
    public int swipesMade;
    public string categoryName = "";
    public string categoryType = "";
    public string? levelStartType;
    public int attempt;
    public int playtime;
    public int boosterHintUsed;
    public bool allWordsAvailable;
    public bool is_looped_level;
    public int categoriesCompletedNumber;
    public string language = "";
    public int tooltipUsedTotal;
    public List<string> tooltipNames = [];
    public int colorLevelResetsCount;
    public string localisedFirstCategory = "";
    public int energyStart;
    public int energySpent;
    public int addEnergy;
    public int energyAdWatched;
    public int addEnergyCoins;
    public int addEnergyAds;
    public int energyCoinsSpent;
    public int addEnergyBuysCount;
    public string gridSize = "";

    /// <summary>The day of a daily challenge.</summary>
    public string? dcLevelDay;
}
