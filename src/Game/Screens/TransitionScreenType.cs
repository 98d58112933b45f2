namespace Lexora.Transition;

/// <summary>A main screen, or a popup that analytics treats as a screen.</summary>
public enum TransitionScreenType
{
    Loading,
    Lobby,
    Gameplay,
    Settings,
    PauseMenu,
    LevelComplete,
    LanguageSelection,
    Update_Soft,
    Update_Hard,
    WrongLevelPopUp,
    DailyChallenge,
    BonusLevel,
}
