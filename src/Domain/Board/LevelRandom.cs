namespace Lexora.Gameplay;

/// <summary>The random numbers that a whole level draws from, its colours first: after the same seed always the same ones.</summary>
public static class LevelRandom
{
    private static SeededRandom random = new(Environment.TickCount);

    public static void Seed(int seed) => random = new(seed);

    /// <summary>A number from 0 to one below the count.</summary>
    public static int Next(int count) => random.Next(count);
}
