namespace Lexora.Observer;

/// <summary>Target screen of a transition.</summary>
public enum ScreenType
{
    MainMenu,
    Gameplay,
    BonusLevel,
}
