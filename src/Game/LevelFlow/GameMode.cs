using System.Diagnostics.CodeAnalysis;

namespace Lexora.Levels;

/// <summary>
/// Base class of the game modes, which differ in the source of their levels, the saved board and the effect of a win.
/// </summary>
public abstract class GameMode
{
    private static readonly Dictionary<GameType, GameMode> All = new()
    {
        [GameType.MainGame] = new MainGameMode(),
        [GameType.DailyChallenge] = new DailyChallengeMode(),
        [GameType.SeasonEvent] = new SeasonEventMode(),
    };

    /// <summary>The mode that the player is in.</summary>
    public static GameMode Current => Of(GameManager.Instance.CurrentGameType);

    /// <summary>Number of the level that the player has reached.</summary>
    public abstract int CurrentLevel { get; }

    /// <summary>Number of the level on the board.</summary>
    public virtual int LevelInPlay => CurrentLevel;

    public abstract bool IsPlayable { get; }

    /// <summary>Whether there is an unfinished level that the player can resume.</summary>
    public virtual bool CanResumeLevel =>
        IsPlayable && Board is { playerSequence.Count: > 0 } board && board.level == CurrentLevel;

    /// <summary>The saved board, or an empty one. Set it to null to clear it.</summary>
    [AllowNull]
    public abstract BoardState Board { get; set; }

    /// <summary>Text key of the title on the win screen.</summary>
    public abstract string TitleKey { get; }

    /// <summary>Level type reported to analytics; null to report each level's own type.</summary>
    public virtual LevelType? AnalyticsLevelType => null;

    /// <summary>Day of the current level for analytics; null if levels have no day.</summary>
    public virtual string? Day => null;

    /// <summary>Name of the file with the level's log for support requests.</summary>
    public virtual string LogFileName => "level.log";

    public static GameMode Of(GameType gameType) => All[gameType];

    /// <summary>Loads a level by its number. Returns null if it can't be loaded.</summary>
    public abstract Task<Level?> GetLevel(int number);

    /// <summary>Records the current level as won.</summary>
    public abstract void CompleteLevel();

    /// <summary>Sets the player's level, if the mode supports that.</summary>
    public virtual void SetCurrentLevel(int level) { }

    /// <summary>
    /// Statistics of the current level. The season event shares them with the main game, although it has its own board.
    /// </summary>
    public virtual ref LevelStatistics GetStatistics(LocalSaveConfigs save) => ref save.levelStatistics;

    /// <summary>Whether levels of this type are enabled. Otherwise they are played as normal levels.</summary>
    public virtual bool SupportsLevelType(LevelType type) =>
        type == LevelType.Color ? ColorLevelsManager.IsColorLevelsEnabled : DailyChallengeManager.Instance.IsEnabled;

    /// <summary>Visual theme shared by all levels; null if it depends on the level.</summary>
    public virtual LevelModeUI? GetSharedLevelMode(bool levelComplete) => null;

    /// <summary>Visual theme of the next level, as far as it is known before loading.</summary>
    public abstract LevelModeUI NextLevelMode { get; }

    /// <summary>Content of the title above the board in levels without limited moves.</summary>
    public virtual GameplayTitleMode GetTitleMode(int level) => GameplayTitleMode.None;
}
