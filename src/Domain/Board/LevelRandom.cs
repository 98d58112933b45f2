namespace Lexora.Gameplay;

/// <summary>
/// The random number generator for a level's colors and hints. The same seed always leads to the same numbers.
/// </summary>
public static class LevelRandom
{
    private static SeededRandom random = new(Environment.TickCount);

    public static void Seed(int seed) => random = new(seed);

    /// <summary>Returns a number from 0 to <paramref name="count"/> - 1.</summary>
    public static int Next(int count) => random.Next(count);
}
