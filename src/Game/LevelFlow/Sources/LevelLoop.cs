namespace Lexora.Levels;

/// <summary>
/// Which level of the pack stands behind the player's level, whose number grows without end. Past the end of the pack the
/// player goes round, leaving out the ten easy ones, until the pack grows: then the new levels come first.
/// </summary>
/// <param name="Total">The levels of the pack.</param>
/// <param name="Base">How many there were when the player first came past the end; 0 before that.</param>
/// <param name="Shift">From the player's level to the new level of the pack; 0 when none was played yet.</param>
public readonly record struct LevelLoop(int Total, int Base, int Shift)
{
    private const int EasyLevels = 10;

    /// <summary>A level that was already begun stays the same one when the pack grows.</summary>
    public int IndexOf(int level, bool isStarted) =>
        IsNew(level) ? level + Shift : Wrap(level, isStarted && Base > 0 ? KnownBase : Total);

    /// <summary>Whether the player knows the level behind this one.</summary>
    public bool IsRepeated(int level, bool isStarted) =>
        !IsNew(level) && (isStarted && Base > 0 ? Base : Total) < level;

    /// <summary>Whether the pack has grown since the player began to go round.</summary>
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

    /// <summary>The pack may have shrunk since.</summary>
    private int KnownBase => Total > 0 ? Math.Min(Base, Total) : Base;

    /// <summary>Whether this is one of the levels that have come since the player began to go round.</summary>
    public bool IsNew(int level) => HasGrownFor(level) && Shift != 0 && level + Shift > Base && level + Shift <= Total;
}
