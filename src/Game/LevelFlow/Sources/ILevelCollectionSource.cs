namespace Lexora.Levels;

/// <summary>The levels of one collection, by number. The first is 1.</summary>
public interface ILevelCollectionSource
{
    int TotalLevels { get; }

    Task<Level> GetLevelAsync(int levelNumber, bool forceStreamingAssets);

    /// <summary>Lets the shipped levels take the place of a downloaded one that can't be played, and of those that came with it.</summary>
    /// <returns>Whether the level was a downloaded one.</returns>
    Task<bool> TryUseShippedLevelsAsync(int levelNumber);

    /// <summary>"color", or the difficulty, of the levels around a number.</summary>
    Task<Dictionary<int, string>> GetLevelTypeAroundAsync(int currentLevelNumber, bool forceStreamingAssets);
}
