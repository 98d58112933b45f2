/*
 * Turns failures of a level source into null or false, so that the service's loading loop can pick
 * another level instead of handling exceptions.
 */
namespace Lexora.Levels;

/// <summary>Loads levels from one collection. Errors are logged, and null is returned instead of a level.</summary>
public sealed class LevelsRepository(ILevelCollectionSource levelCollectionSource)
{
    /// <summary>
    /// Read from the source on each call, because the service compares it before and after a failed
    /// load to notice a smaller pack.
    /// </summary>
    public int TotalLevels => levelCollectionSource.TotalLevels;

    public async Task<Level?> GetLevelAsync(int levelNumber, bool forceStreamingAssets)
    {
        try
        {
            // Awaited inside the try, since returning the task directly would let asynchronous
            // failures bypass the catch.
            return await levelCollectionSource.GetLevelAsync(levelNumber, forceStreamingAssets);
        }
        catch (Exception exception)
        {
            LogService.LogException(exception);
            return null;
        }
    }

    public async Task<bool> TryUseShippedLevelsAsync(int levelNumber)
    {
        try
        {
            return await levelCollectionSource.TryUseShippedLevelsAsync(levelNumber);
        }
        catch (Exception exception)
        {
            LogService.LogException(exception);
            return false;
        }
    }

    /// <summary>
    /// Exceptions aren't caught here, so callers must handle them.
    /// </summary>
    public Task<Dictionary<int, string>> GetLevelTypeAroundAsync(int currentLevelNumber, bool forceStreamingAssets) =>
        levelCollectionSource.GetLevelTypeAroundAsync(currentLevelNumber, forceStreamingAssets);

    public string GetIconTooltip(string key, int currentLevel) => key;
}
