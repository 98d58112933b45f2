using System.Runtime.CompilerServices;

namespace Lexora.Services;

/// <summary>Hands the look the game's clock and what the player has switched on.</summary>
internal static class WornLook
{
    [ModuleInitializer]
    internal static void Install()
    {
        Wearer.Now = static () => VexDateTime.Now;
        Wearer.MusicEnabled = static () => SaveManager.MusicEnabled;
        Wearer.SoundEnabled = static () => SaveManager.SoundEnabled;
        Wearer.HapticEnabled = static () => SaveManager.HapticEnabled;
        SaveManager.AudioSettingsChanged += static () => AudioService.Instance?.FollowSettings();
    }
}
