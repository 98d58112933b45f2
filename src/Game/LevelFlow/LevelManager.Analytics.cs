namespace Lexora.Managers;

/// <content>The life of an attempt, as it is counted. There is no analytics service yet to hear of it.</content>
public sealed partial class LevelManager
{
    /// <summary>A new attempt begins and is counted.</summary>
    public void RaiseLevelStartEvent() => SaveManager.IncrementLevelAttempts(GameType, 1);

    /// <summary>A saved attempt goes on.</summary>
    public void RaiseLevelContinuedEvent()
    {
    }

    /// <summary>The attempt on the board has ended.</summary>
    public void RaiseLevelOverEvent(LevelOverType levelOverType, string? language)
    {
    }

    /// <summary>A saved attempt has ended that is not on the board.</summary>
    public void RaiseLevelOverFromBoardState(LevelOverType levelOverType, GameType gameType, string? language)
    {
    }

    /// <summary>The attempt has ended without a win, and what was counted for it is forgotten.</summary>
    public void LevelRestarted(LevelOverType levelOverType, GameType gameType, string? language)
    {
        RaiseLevelOverEvent(levelOverType, language);
        SaveManager.Instance.LevelRestarted(gameType);
        Log.Info($"[LevelManager] Level restarted: {levelOverType}, gameType: {gameType}");
    }
}
