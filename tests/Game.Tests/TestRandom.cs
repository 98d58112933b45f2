namespace Lexora.Game.Tests;

/// <summary>
/// Random numbers for tests. To repeat a failed test, set LEXORA_TEST_SEED to the seed that its output shows.
/// </summary>
internal static class TestRandom
{
    public const string SeedVariable = "LEXORA_TEST_SEED";

    /// <param name="defaultSeed">Null for a different seed in every run.</param>
    public static Random Create(int? defaultSeed = null)
    {
        var seed = GetSeed(defaultSeed ?? Random.Shared.Next());
        TestContext.Current.TestOutputHelper?.WriteLine($"{SeedVariable}={seed}");
        return new(seed);
    }

    public static int GetSeed(int defaultSeed) =>
        int.Parse(Environment.GetEnvironmentVariable(SeedVariable) ?? $"{defaultSeed}");
}
