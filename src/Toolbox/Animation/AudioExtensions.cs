namespace OrreryGames.Utils;

/// <summary>The volume curve of the mixer.</summary>
public static class AudioExtensions
{
    /// <summary>Turns a slider's 0 to 1 into decibels from -80 to 0.</summary>
    public static float ToVolume(this float normalizedVolume) =>
        20 * MathF.Log10(Math.Clamp(normalizedVolume, 0.0001f, 1));
}
