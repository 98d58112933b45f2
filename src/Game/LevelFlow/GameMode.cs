using System.Diagnostics.CodeAnalysis;

namespace Lexora.Levels;

/// <summary>What one kind of play does in its own way: where its levels come from, what is kept of the one in play, what a win does.</summary>
public abstract class GameMode
{
    private static readonly Dictionary<GameType, GameMode> All = new()
    {
        [GameType.MainGame] = new MainGameMode(),
        [GameType.DailyChallenge] = new DailyChallengeMode(),
        [GameType.SeasonEvent] = new SeasonEventMode(),
    };

    /// <summary>The kind that the player is in.</summary>
    public static GameMode Current => Of(GameManager.Instance.CurrentGameType);

    /// <summary>The number of the level that the player has come to.</summary>
    public abstract int CurrentLevel { get; }

    /// <summary>The number of the level on the board, until it is won.</summary>
    public virtual int LevelInPlay => CurrentLevel;

    public abstract bool IsPlayable { get; }

    /// <summary>Whether the player has left one of its levels in the middle, and can go on with it.</summary>
    public virtual bool CanResumeLevel =>
        IsPlayable && Board is { playerSequence.Count: > 0 } board && board.level == CurrentLevel;

    /// <summary>The board that was left, or an empty one. None clears it.</summary>
    [AllowNull]
    public abstract BoardState Board { get; set; }

    /// <summary>The key of the title over a won level.</summary>
    public abstract string TitleKey { get; }

    /// <summary>The type under which analytics counts its levels, unless each counts as what it is.</summary>
    public virtual LevelType? AnalyticsLevelType => null;

    /// <summary>The day that the level in play belongs to, for analytics.</summary>
    public virtual string? Day => null;

    /// <summary>Where support finds how the level in play went.</summary>
    public virtual string LogFileName => "level.log";

    public static GameMode Of(GameType gameType) => All[gameType];

    /// <summary>The level behind a number, or none when it can't be loaded.</summary>
    public abstract Task<Level?> GetLevel(int number);

    /// <summary>Counts the level in play as won.</summary>
    public abstract void CompleteLevel();

    /// <summary>Moves the player to another level, where the player's way allows it.</summary>
    public virtual void SetCurrentLevel(int level) { }

    /// <summary>What is counted in the level in play. The season event shares the main game's counts, but not its board.</summary>
    public virtual ref LevelStatistics GetStatistics(LocalSaveConfigs save) => ref save.levelStatistics;

    /// <summary>Whether levels with markers or emoji are played as such.</summary>
    public virtual bool SupportsLevelType(LevelType type) =>
        type == LevelType.Color ? ColorLevelsManager.IsColorLevelsEnabled : DailyChallengeManager.Instance.IsEnabled;

    /// <summary>The look that all of its levels share, if they do.</summary>
    public virtual LevelModeUI? GetSharedLevelMode(bool levelComplete) => null;

    /// <summary>The look of the level that comes next, as far as it is known before that is loaded.</summary>
    public abstract LevelModeUI NextLevelMode { get; }

    /// <summary>What stands above the board as long as no moves are counted there.</summary>
    public virtual GameplayTitleMode GetTitleMode(int level) => GameplayTitleMode.None;
}
