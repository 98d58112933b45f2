namespace Lexora.Levels;

/// <summary>Source of the levels of one collection. Level numbers start at 1.</summary>
public interface ILevelCollectionSource
{
    int TotalLevels { get; }

    Task<Level> GetLevelAsync(int levelNumber, bool forceStreamingAssets);

    /// <summary>
    /// Replaces a downloaded level that can't be played with the level shipped with the game. Also replaces all other
    /// levels that were downloaded together with it.
    /// </summary>
    /// <returns>False if the level is already the one shipped with the game.</returns>
    Task<bool> TryUseShippedLevelsAsync(int levelNumber);

    /// <summary>
    /// Returns the types of the levels around the current one, by level number. The type is "color" for color levels,
    /// and the difficulty for all others.
    /// </summary>
    Task<Dictionary<int, string>> GetLevelTypeAroundAsync(int currentLevelNumber, bool forceStreamingAssets);
}
