using System.Runtime.CompilerServices;

namespace Lexora.Services;

/// <summary>Hands the look the game's clock and what the player has switched on.</summary>
internal static class KitSetup
{
    [ModuleInitializer]
    internal static void Install()
    {
        KitHost.Now = static () => VexDateTime.Now;
        KitHost.MusicEnabled = static () => SaveManager.MusicEnabled;
        KitHost.SoundEnabled = static () => SaveManager.SoundEnabled;
        KitHost.HapticEnabled = static () => SaveManager.HapticEnabled;
        SaveManager.AudioSettingsChanged += static () => AudioService.Instance?.ApplySettings();
    }
}
