namespace Lexora.Transition;

/// <summary>What the player is looking at: a main screen or a popup that takes its place.</summary>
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
