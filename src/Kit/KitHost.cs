namespace Lexora.Kit;

/// <summary>What the look asks of the game that wears it.</summary>
public static class KitHost
{
    /// <summary>The time that countdowns follow.</summary>
    public static Func<DateTime> Now { get; set; } = static () => Clock.UtcNow;

    public static Func<bool> MusicEnabled { get; set; } = static () => true;

    public static Func<bool> SoundEnabled { get; set; } = static () => true;

    public static Func<bool> HapticEnabled { get; set; } = static () => true;
}
