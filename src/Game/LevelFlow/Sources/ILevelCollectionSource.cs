namespace Lexora.Levels;

/// <summary>The levels of one collection, by number. The first is 1.</summary>
public interface ILevelCollectionSource
{
    int TotalLevels { get; }

    Task<Level> GetLevelAsync(int levelNumber, bool forceStreamingAssets);

    /// <summary>"color", or the difficulty, of the levels around a number.</summary>
    Task<Dictionary<int, string>> GetLevelTypeAroundAsync(int currentLevelNumber, bool forceStreamingAssets);
}
