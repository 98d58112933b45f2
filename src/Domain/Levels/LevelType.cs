namespace OrreryGames.Utils;

/// <summary>The type of a level, which determines its words and its look.</summary>
public enum LevelType
{
    Normal,
    Emoji,
    Color,
    DailyChallenge,
    SeasonEvent,
}
