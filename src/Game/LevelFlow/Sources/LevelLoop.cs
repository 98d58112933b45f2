namespace Lexora.Levels;

/// <summary>
/// Maps the player's level, which increases without limit, to a level of the pack. After the last level, the pack
/// repeats without its ten easy levels. If new levels are added to the pack, they are played first.
/// </summary>
/// <param name="Total">Number of levels in the pack.</param>
/// <param name="Base">Size of the pack when the player first completed it; 0 before that.</param>
/// <param name="Shift">Offset from the player's level to the new levels in the pack; 0 if none was played yet.</param>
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
    /// Whether the player's level maps to one of the levels that were added to the pack after the player had completed
    /// it.
    /// </summary>
    public bool IsNew(int level) => HasGrownFor(level) && Shift != 0 && level + Shift > Base && level + Shift <= Total;
}
