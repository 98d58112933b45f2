namespace Lexora.Configs;

/// <summary>The switches of the settings screen.</summary>
public sealed class SettingsState
{
    public bool hapticEnabled = true;
    public bool soundEnabled = true;
    public bool musicEnabled = true;
}
