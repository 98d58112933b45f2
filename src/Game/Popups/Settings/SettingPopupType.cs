namespace Lexora.Popups;

/// <summary>Where the settings popup is used.</summary>
public enum SettingPopupType
{
    Settings,
    Pause,
}
