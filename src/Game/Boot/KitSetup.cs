using System.Runtime.CompilerServices;

namespace Lexora.Services;

/// <summary>Connects the widgets of the Kit project with the game's clock and the player's settings.</summary>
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
