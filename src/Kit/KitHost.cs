namespace Lexora.Kit;

/// <summary>Settings and services that the game provides to its widgets.</summary>
public static class KitHost
{
    /// <summary>Returns the current time for countdowns.</summary>
    public static Func<DateTime> Now { get; set; } = static () => Clock.UtcNow;

    public static Func<bool> MusicEnabled { get; set; } = static () => true;

    public static Func<bool> SoundEnabled { get; set; } = static () => true;

    public static Func<bool> HapticEnabled { get; set; } = static () => true;
}
