namespace Lexora.Popups;

/// <summary>The use of the settings popup: in the lobby, or as the pause menu of a level.</summary>
public enum SettingPopupType
{
    Settings,
    Pause,
}
