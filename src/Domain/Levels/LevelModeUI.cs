namespace Lexora.Managers;

/// <summary>The look that the screens take for a level.</summary>
public enum LevelModeUI
{
    Normal,
    Hard,
    Emoji,
    Color,
    DailyChallenge,
    SeasonEvent,
}
