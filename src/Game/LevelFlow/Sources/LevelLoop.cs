namespace Lexora.Levels;

/// <summary>
/// Maps the player's level, which increases without limit, to a level of the pack. After the last level, the pack
/// repeats without its ten easy levels. Levels added later are played before the repetition continues.
/// </summary>
/// <param name="Total">Number of levels in the pack.</param>
/// <param name="Base">Size of the pack when the player first completed it; 0 before that.</param>
/// <param name="Shift">
/// Added to the player's level to get the position of a new level in the pack; 0 if none was played yet.
/// </param>
public readonly record struct LevelLoop(int Total, int Base, int Shift)
{
    private const int EasyLevels = 10;

    /// <summary>
    /// Returns which level of the pack the player gets at the given level number. A level that the player has already
    /// started stays the same when levels are added to the pack.
    /// </summary>
    public int IndexOf(int level, bool isStarted) =>
        IsNew(level) ? level + Shift : Wrap(level, isStarted && Base > 0 ? KnownBase : Total);

    /// <summary>Whether the player's level repeats a level of the pack that they have already won.</summary>
    public bool IsRepeated(int level, bool isStarted) =>
        !IsNew(level) && (isStarted && Base > 0 ? Base : Total) < level;

    /// <summary>Whether levels were added to the pack since the player started to repeat it.</summary>
    public bool HasGrownFor(int level) => Base > 0 && Total > Base && level > Base;

    public static int Wrap(int level, int total)
    {
        if (level <= total || total < 1)
        {
            return level;
        }

        return total > EasyLevels
            ? (level - total - 1) % (total - EasyLevels) + EasyLevels + 1
            : (level - 1) % total + 1;
    }

    // `Base` is a saved value. It is larger than the pack if levels have been removed since it was saved.
    private int KnownBase => Total > 0 ? Math.Min(Base, Total) : Base;

    /// <summary>
    /// Whether this level number leads to a level that was added after the player had finished the pack.
    /// </summary>
    public bool IsNew(int level) => HasGrownFor(level) && Shift != 0 && level + Shift > Base && level + Shift <= Total;
}
