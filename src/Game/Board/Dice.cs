namespace Lexora.Gameplay;

/// <summary>The random numbers that the whole board draws from: after the same seed the same ones come, on every machine.</summary>
public static class Dice
{
    private static Random random = new();

    public static void Seed(int seed) => random = new(seed);

    /// <summary>A number from 0 to one below the count.</summary>
    public static int Next(int count) => random.Next(count);
}
