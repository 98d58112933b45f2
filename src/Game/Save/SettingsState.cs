namespace Lexora.Configs;

/// <summary>The switches on the settings screen.</summary>
public sealed class SettingsState
{
    public bool hapticEnabled = true;
    public bool soundEnabled = true;
    public bool musicEnabled = true;
}
