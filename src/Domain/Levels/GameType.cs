namespace Lexora.Managers;

/// <summary>The game mode to which a level belongs.</summary>
public enum GameType
{
    MainGame,
    DailyChallenge,
    SeasonEvent,
}
