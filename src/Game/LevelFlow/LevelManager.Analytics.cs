using OrreryGames.Utils;

namespace Lexora.Managers;

/// <content>What is told of the life of an attempt.</content>
public sealed partial class LevelManager
{
    /// <summary>Also counts the attempt.</summary>
    public void RaiseLevelStartEvent()
    {
    }

    public void RaiseLevelContinuedEvent()
    {
    }

    public void RaiseLevelOverEvent(LevelOverType levelOverType, string? language)
    {
    }

    /// <summary>Ends an attempt that is saved and not on the screen.</summary>
    public void RaiseLevelOverFromBoardState(LevelOverType levelOverType, GameType gameType, string? language)
    {
    }

    public void LevelRestarted(LevelOverType levelOverType, GameType gameType, string? language)
    {
    }
}
