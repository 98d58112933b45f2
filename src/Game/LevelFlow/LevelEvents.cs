namespace Lexora.Observer;

/// <summary>Sent when a level was selected and should be loaded.</summary>
public record struct LevelSelectedEvent(int levelIndex, GameType gameType);

/// <summary>Sent when the words, categories and moves of a level are set up.</summary>
public record struct LevelLoadedEvent(int level, bool isContinued, string difficulty, GameType gameType);

/// <summary>Sent when the player can start to play the loaded level.</summary>
/// <param name="wordSequence">The level's starting layout, even if a saved board was restored.</param>
/// <param name="levelType">The level type's name in analytics.</param>
public record struct LevelStartedEvent(
    int level,
    int sequence,
    int energy,
    IReadOnlyList<int> wordSequence,
    bool isContinued,
    string levelType,
    GameType gameType
);

/// <summary>Sent when the level was paused.</summary>
public record struct LevelPausedEvent(int level, bool isPaused);

/// <summary>Sent when the paused level continues.</summary>
public record struct LevelResumedEvent(int level, bool wasSuccessful);

/// <summary>Requests a restart of the current level.</summary>
/// <param name="language">The previous language if a language change causes the restart.</param>
public record struct LevelRestartEvent(LevelOverType levelOverType, GameType gameType, string? language = null);

/// <summary>The level was restarted.</summary>
[Unused]
public record struct LevelRestartedEvent(int level, GameType gameType);

/// <summary>Sent when the level was won.</summary>
public record struct LevelCompletedEvent(GameType gameType);

/// <summary>Sent when a level couldn't be loaded.</summary>
public record struct LevelErrorEvent(string errorMessage, int attemptedLevelIndex);

/// <summary>Sent when the unlock animation of a level's lobby button has finished.</summary>
public record struct LevelUnlockAnimCompleted(int levelIndex);

/// <summary>The player completed the last level.</summary>
[Unused]
public record struct AllLevelsCompletedEvent(int totalLevelsCompleted);

/// <summary>Sent when the player starts the bonus level.</summary>
public record struct BonusLevelRequestedEvent;
