namespace Lexora.Observer;

/// <summary>A level is about to be played.</summary>
public record struct LevelSelectedEvent(int levelIndex, GameType gameType);

/// <summary>The words, categories and energy of a level are set up.</summary>
public record struct LevelLoadedEvent(int level, bool isContinued, string difficulty, GameType gameType);

/// <summary>Play of the loaded level begins.</summary>
/// <param name="wordSequence">The arrangement that the level starts from, not the player's saved one.</param>
/// <param name="levelType">The level's type as analytics names it.</param>
public record struct LevelStartedEvent(
    int level,
    int sequence,
    int energy,
    IReadOnlyList<int> wordSequence,
    bool isContinued,
    string levelType,
    GameType gameType
);

/// <summary>The running level was paused.</summary>
public record struct LevelPausedEvent(int level, bool isPaused);

/// <summary>The paused level runs again.</summary>
public record struct LevelResumedEvent(int level, bool wasSuccessful);

/// <summary>A restart of the current level is asked for.</summary>
/// <param name="language">The language before the change that caused the restart.</param>
public record struct LevelRestartEvent(LevelOverType levelOverType, GameType gameType, string? language = null);

/// <summary>The level was restarted.</summary>
[Unused]
public record struct LevelRestartedEvent(int level, GameType gameType);

/// <summary>The level was won.</summary>
public record struct LevelCompletedEvent(GameType gameType);

/// <summary>A level could not be loaded.</summary>
public record struct LevelErrorEvent(string errorMessage, int attemptedLevelIndex);

/// <summary>The lobby button of a level has finished its unlock animation.</summary>
public record struct LevelUnlockAnimCompleted(int levelIndex);

/// <summary>The player completed the last level.</summary>
[Unused]
public record struct AllLevelsCompletedEvent(int totalLevelsCompleted);

/// <summary>The player asked for the bonus level.</summary>
public record struct BonusLevelRequestedEvent;
