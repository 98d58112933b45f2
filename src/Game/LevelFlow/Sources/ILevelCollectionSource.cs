namespace Lexora.Levels;

/// <summary>Source of the levels of one collection. Level numbers start at 1.</summary>
public interface ILevelCollectionSource
{
    int TotalLevels { get; }

    Task<Level> GetLevelAsync(int levelNumber, bool forceStreamingAssets);

    /// <summary>
    /// Replaces an unplayable downloaded level, and its whole chunk, with the levels shipped with the game.
    /// </summary>
    /// <returns>False if the level was a shipped one already.</returns>
    Task<bool> TryUseShippedLevelsAsync(int levelNumber);

    /// <summary>
    /// Returns the types of the levels around the current one, by level number. The type is "color" for color levels,
    /// and the difficulty for all others.
    /// </summary>
    Task<Dictionary<int, string>> GetLevelTypeAroundAsync(int currentLevelNumber, bool forceStreamingAssets);
}
