namespace Lexora.Popups;

/// <summary>Introduces the colour levels in the lobby, once.</summary>
public sealed class ColorLevelSplashPopup : PopUp;
