namespace OrreryGames.Utils;

/// <summary>The kind of a level, which decides its words and its look.</summary>
public enum LevelType
{
    Normal,
    Emoji,
    Color,
    DailyChallenge,
    SeasonEvent,
}
