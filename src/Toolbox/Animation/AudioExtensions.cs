namespace OrreryGames.Utils;

/// <summary>Converts volumes to decibels.</summary>
public static class AudioExtensions
{
    /// <summary>Converts a linear volume from 0 to 1 to decibels from -80 to 0.</summary>
    public static float ToVolume(this float normalizedVolume) =>
        20 * MathF.Log10(Math.Clamp(normalizedVolume, 0.0001f, 1));
}
