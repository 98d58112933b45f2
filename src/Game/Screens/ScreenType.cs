namespace Lexora.Observer;

/// <summary>The main screen that a switch goes to.</summary>
public enum ScreenType
{
    MainMenu,
    Gameplay,
    BonusLevel,
}
