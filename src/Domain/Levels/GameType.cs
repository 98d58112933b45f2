namespace Lexora.Managers;

/// <summary>The kind of play that a level belongs to.</summary>
public enum GameType
{
    MainGame,
    DailyChallenge,
    SeasonEvent,
}
