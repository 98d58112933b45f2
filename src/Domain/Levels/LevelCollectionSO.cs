/*
 * Wraps one LevelCollectionData and offers lookup, editing and checking of its levels. All members
 * work on the wrapped list itself, so replacing LevelCollectionData switches them to the new one.
 */
namespace Lexora.Gameplay.Models;

/// <summary>An editable level collection.</summary>
public class LevelCollectionSO
{
    public LevelCollectionData LevelCollectionData { get; set; } = new();

    public List<Level> Levels => LevelCollectionData.levels;

    public int LevelCount => Levels.Count;

    /// <summary>
    /// Returns the first match if IDs are duplicated, and null if there is none.
    /// </summary>
    public Level? GetLevelById(int id) => Levels.Find(level => level.levelId == id);

    public Level? GetLevelByOrder(int orderNum) => Levels.Find(level => level.levelNumber == orderNum);

    /// <summary>
    /// Takes a list position, not an ID or level number, and throws if it is out of range.
    /// </summary>
    public Level GetLevelByIndex(int levelIndex) => Levels[levelIndex];

    public List<Level> GetLevelsByDifficulty(string difficulty) =>
        Levels.FindAll(level => string.Equals(level.levelDifficulty, difficulty, StringComparison.OrdinalIgnoreCase));

    public void AddLevel(Level? level)
    {
        // Level doesn't define equality, so only the same object is refused; another level with an
        // equal ID is added.
        if (level != null && !Levels.Contains(level))
        {
            Levels.Add(level);
        }
    }

    public bool RemoveLevel(Level level) => Levels.Remove(level);

    public void ClearLevels() => Levels.Clear();

    /// <summary>
    /// Changes the positions used by GetLevelByIndex. Levels with equal numbers may end up in any
    /// order.
    /// </summary>
    public void SortLevelsByOrder() => Levels.Sort((one, other) => one.levelNumber.CompareTo(other.levelNumber));

    /// <summary>Checks that all IDs and order numbers are unique. The errors list the duplicates.</summary>
    public bool ValidateCollection(out List<string> errors)
    {
        var ids = new HashSet<int>();
        var numbers = new HashSet<int>();
        // Add returns false from the second occurrence on, so three levels with ID 5 give two
        // errors.
        errors =
        [
            .. Levels
                .Where(level => !ids.Add(level.levelId))
                .Select(level => $"Duplicate level ID found: {level.levelId}"),
            .. Levels
                .Where(level => !numbers.Add(level.levelNumber))
                .Select(level => $"Duplicate order number found: {level.levelNumber}"),
        ];
        return errors.Count == 0;
    }
}
