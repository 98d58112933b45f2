namespace Lexora.Managers;

/// <summary>The visual style of a level's screens.</summary>
public enum LevelModeUI
{
    Normal,
    Hard,
    Emoji,
    Color,
    DailyChallenge,
    SeasonEvent,
}
