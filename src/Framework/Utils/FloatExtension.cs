namespace OrreryGames.Utils;

/// <summary>Range helpers for floats.</summary>
public static class FloatExtension
{
    public static bool Within(this float value, (float Lower, float Upper) range) =>
        range.Lower <= value && value <= range.Upper;

    public static float Distance(this (float First, float Second) pair) => pair.Second - pair.First;

    /// <summary>Maps a value from the given range to the range from 0.1 to 0.9.</summary>
    public static float NormalizeToRange(this float value, float minimum, float maximum) =>
        value.Remap(minimum, maximum, 0.1f, 0.9f);

    /// <summary>Maps one range to another. Values outside the first range are extrapolated.</summary>
    public static float Remap(this float value, float from1, float to1, float from2, float to2) =>
        (value - from1) / (to1 - from1) * (to2 - from2) + from2;

    /// <summary>
    /// A random number between a minimum and a maximum, inclusive. <see cref="Value"/> returns a new number each time.
    /// </summary>
    public sealed class RandomFloat(float min, float max)
    {
        private const int Steps = 1 << 24;

        public float Value => float.Lerp(min, max, Random.Shared.Next(Steps + 1) / (float)Steps);
    }
}
