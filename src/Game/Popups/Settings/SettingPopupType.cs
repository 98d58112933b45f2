namespace Lexora.Popups;

/// <summary>Where the settings are opened.</summary>
public enum SettingPopupType
{
    Settings,
    Pause,
}
