/*
 * Answers questions about a level: its type, difficulty, visual theme, grid size, quote and
 * special features. Queries that take a level work on whatever the caller passes, while the
 * "current" variants feed them CurrentLoadedLevel and, where the type matters, the game mode in
 * play. That mode has a say in the result, because a type it does not support counts as normal. A
 * missing level leads to a default such as the normal type, a 6x4 grid, zero or empty text, in
 * several cases with a log entry.
 */
namespace Lexora.Managers;

/// <content>Queries about a level's type, difficulty and contents.</content>
public sealed partial class LevelManager
{
    public const string BASIC_TYPE = "basic";
    public const string NORMAL_DIFFICULTY = "normal";
    public const string HARD_DIFFICULTY = "hard";
    public const string EMOJI_TYPE = "emoji";
    public const string COLOR_TYPE = "color";

    /// <summary>
    /// Fallback of 6 rows by 4 columns, used when there is no level or its size text can't be
    /// parsed.
    /// </summary>
    private static readonly (int rows, int columns) defaultGridSize = (6, 4);

    private GameplaySettings GameplaySettings => ConfigController.ConfigNullChecker(ref field);

    private static GameType GameType => GameManager.Instance.CurrentGameType;

    public int TotalLevels => LevelsRepositoryService.Instance.TotalLevels;

    [Unused]
    public int TotalWords => CurrentLoadedLevel?.GetWords().Count ?? 0;

    public int TotalCategories => GetTotalCategories(CurrentLoadedLevel);

    public string QuoteText => Quote?.GetText() ?? "";

    public string QuoteAuthor => Quote?.GetAuthor() ?? "";

    /// <summary>The quote of the loaded level, or null if it has none or an unreadable one.</summary>
    private LevelQuote? Quote
    {
        // Evaluated anew on each read, so QuoteText and QuoteAuthor each ask the level for its
        // quote, and an unreadable quote logs a warning for both.
        get
        {
            try
            {
                return CurrentLoadedLevel?.GetQuote();
            }
            catch (InvalidDataException exception)
            {
                Log.Warning($"[LevelManager] Ignored the quote of the level: {exception.Message}");
                return null;
            }
        }
    }

    public int GetTotalCategories(Level? level) => level?.themeCount ?? 0;

    /// <summary>
    /// The text must match exactly, including case, and the game mode must support the type.
    /// "color" in a mode without color levels gives Normal, as do null and unknown texts.
    /// </summary>
    public LevelType GetLevelType(string? levelType, GameType gameType) =>
        levelType switch
        {
            COLOR_TYPE when GameMode.Of(gameType).SupportsLevelType(LevelType.Color) => LevelType.Color,
            EMOJI_TYPE when GameMode.Of(gameType).SupportsLevelType(LevelType.Emoji) => LevelType.Emoji,
            _ => LevelType.Normal,
        };

    /// <summary>
    /// Returns the level type for analytics. In the main game, this is the level's own type. Other game modes have a
    /// fixed type.
    /// </summary>
    public LevelType GetAnalyticsLevelType(string? levelType, GameType gameType) =>
        GameMode.Of(gameType).AnalyticsLevelType ?? GetLevelType(levelType, gameType);

    /// <summary>
    /// HasLevel runs first and logs an error if nothing is loaded. The level is only dereferenced
    /// after it returned true.
    /// </summary>
    public LevelType GetCurrentLevelType() =>
        HasLevel("get current level type", "Normal")
            ? GetLevelType(CurrentLoadedLevel!.type, GameType)
            : LevelType.Normal;

    public LevelType GetCurrentAnalyticsLevelType() =>
        HasLevel("get current analytics level type", "Normal")
            ? GetAnalyticsLevelType(CurrentLoadedLevel!.type, GameType)
            : LevelType.Normal;

    /// <summary>
    /// Judged by the game mode in play, so the same level can be a color level in one mode and not
    /// in another.
    /// </summary>
    public static bool IsColorLevel(Level? level) => IsOfType(level, LevelType.Color);

    [Unused]
    public static bool IsEmojiLevel(Level? level) => IsOfType(level, LevelType.Emoji);

    /// <summary>
    /// Without a loaded level, the &amp;&amp; stops after HasLevel, so IsOfType does not log a
    /// second error.
    /// </summary>
    public static bool IsCurrentColorLevel() =>
        Instance.HasLevel("check for color level", "false") && IsColorLevel(Instance.CurrentLoadedLevel);

    [Unused]
    public static bool IsCurrentEmojiLevel() =>
        Instance.HasLevel("check for emoji level", "false") && IsEmojiLevel(Instance.CurrentLoadedLevel);

    /// <summary>
    /// Hard needs both the setting and the level's own mark. With HardLevelsEnabled off, a level
    /// marked "hard" is reported as Normal.
    /// </summary>
    public LevelDifficultyState GetLevelDifficulty(string? difficulty) =>
        GameplaySettings.HardLevelsEnabled && IsHard(difficulty)
            ? LevelDifficultyState.Hard
            : LevelDifficultyState.Normal;

    /// <summary>
    /// A null level passes a null difficulty on, which ends as Normal without a log entry.
    /// </summary>
    public LevelDifficultyState GetLevelDifficulty(Level? level) => GetLevelDifficulty(level?.levelDifficulty);

    public LevelDifficultyState GetCurrentLevelDifficulty() => GetLevelDifficulty(CurrentLoadedLevel);

    /// <summary>
    /// Returns the visual theme of a level. A hard level keeps the hard theme even if the settings treat hard levels as
    /// normal ones.
    /// </summary>
    public LevelModeUI GetLevelModeUI(Level? level, GameType gameType, bool levelComplete) =>
        GameMode.Of(gameType).GetSharedLevelMode(levelComplete)
        ?? GetLevelType(level?.type, gameType) switch
        {
            LevelType.Emoji => LevelModeUI.Emoji,
            _ when IsHard(level?.levelDifficulty) => LevelModeUI.Hard,
            LevelType.Color => LevelModeUI.Color,
            _ => LevelModeUI.Normal,
        };

    public LevelModeUI GetCurrentLevelModeUI(bool levelComplete) =>
        GetLevelModeUI(CurrentLoadedLevel, GameType, levelComplete);

    /// <summary>The colors of the current level.</summary>
    public Mode CurrentMode => Mode.Of(GetCurrentLevelModeUI(levelComplete: false));

    /// <summary>
    /// Note the swapped order: the size text has columns first, the result has rows first. "5x7" is
    /// returned as rows 7, columns 5.
    /// </summary>
    public (int rows, int columns) GetGridDimensions(Level? level)
    {
        if (level == null)
        {
            Log.Warning(
                $"[LevelManager] No current level, using default grid size: {defaultGridSize.rows}x{defaultGridSize.columns}"
            );
            return defaultGridSize;
        }

        // Needs exactly two whole numbers around a lowercase x. "5", "5x7x2" and "5X7" all fail
        // here and get the default size.
        if (
            level.GetSize().Split('x') is [var first, var second]
            && int.TryParse(first, CultureInfo.InvariantCulture, out var columns)
            && int.TryParse(second, CultureInfo.InvariantCulture, out var rows)
        )
        {
            return (rows, columns);
        }

        Log.Warning(
            $"[LevelManager] Invalid level size format: '{level.GetSize()}'. "
                + $"Using default {defaultGridSize.rows}x{defaultGridSize.columns}"
        );
        return defaultGridSize;
    }

    public (int rows, int columns) GetCurrentGridDimensions() => GetGridDimensions(CurrentLoadedLevel);

    /// <summary>
    /// Uses the level last loaded for the given mode, which can differ from CurrentLoadedLevel. If
    /// that mode has loaded none, the default size is returned.
    /// </summary>
    [Unused]
    public (int rows, int columns) GetCurrentLevelGridDimensions(GameType gameType) =>
        GetGridDimensions(GetCurrentLevel(gameType));

    public List<string> GetPictureCategories(Level? level) => level?.GetPictureCategories() ?? [];

    public int GetTotalPictureCategories(Level? level)
    {
        // This check can't be left to GetGridDimensions, which would return the default size for
        // null, and counting the words would then fail.
        if (level == null)
        {
            Log.Warning("[LevelManager] Cannot count picture categories - no current level");
            return 0;
        }

        var columns = GetGridDimensions(level).columns;
        // A size such as "0x6" parses to zero columns, hence the guard against dividing by zero.
        // The division drops incomplete rows: with 4 columns, 8 picture cells give 2 rows, and so
        // do 9.
        var rows = columns == 0 ? 0 : level.GetWords().Count(static cell => cell.IsPictureCategory) / columns;
        Log.Info($"[LevelManager] Found {rows} picture category rows");
        return rows;
    }

    public int GetCurrentLevelTotalPictureCategories() => GetTotalPictureCategories(CurrentLoadedLevel);

    [Unused]
    public List<string> GetUniqueCategories(Level? level) => level?.GetUniqueCategories() ?? [];

    [Unused]
    public List<string> GetCurrentLevelUniqueCategories() => GetUniqueCategories(CurrentLoadedLevel);

    [Unused]
    public bool HasExtraCategory(Level? level) => false;

    [Unused]
    public bool HasCurrentLevelExtraCategory() => false;

    [Unused]
    public string GetExtraCategory(Level? level) => "";

    [Unused]
    public string GetCurrentLevelExtraCategory() => "";

    /// <summary>
    /// Whether the level is played with planks. Season events have no planks until the main game has introduced them.
    /// </summary>
    public bool IsScrewdriverLevel(Level? level) =>
        level?.HasScrewdriverLayout() == true
        && !isResumedWithoutPlanks
        && ScrewdriverManager.Instance.Unlocked
        && (GameType != GameType.SeasonEvent || ScrewdriverManager.Instance.FTUECompleted);

    /// <summary>
    /// A null level gives false. GluedTilesManager is only asked if the level has glued groups.
    /// </summary>
    public bool IsGluedTilesLevel(Level? level) =>
        level?.HasGluedGroups() == true && GluedTilesManager.Instance.Unlocked;

    /// <summary>Whether the player has completed all levels and is repeating them.</summary>
    public bool IsLoopedLevel(GameType gameType) =>
        LevelsRepositoryService.Instance.IsLoopedLevel(CurrentLevelIndex(gameType), gameType);

    [Unused]
    public bool IsCurrentLevelOver(GameType gameType) =>
        HasLevel("check if level is over", "false") && GameManager.Instance.IsCompleted;

    /// <summary>
    /// Called on the constant so that a null difficulty yields false instead of an exception.
    /// Unlike the type texts, case is ignored.
    /// </summary>
    private static bool IsHard(string? difficulty) =>
        HARD_DIFFICULTY.Equals(difficulty, StringComparison.OrdinalIgnoreCase);

    private static bool IsOfType(Level? level, LevelType type)
    {
        if (level != null)
        {
            return Instance.GetLevelType(level.type, GameType) == type;
        }

        Log.Error($"[LevelManager] Cannot check for {type.ToAnalyticsString()} level - level is null, returning false");
        return false;
    }

    /// <summary>
    /// Both texts only go into the error message. The caller has to return the value named in
    /// result itself.
    /// </summary>
    private bool HasLevel(string action, string result)
    {
        if (CurrentLoadedLevel != null)
        {
            return true;
        }

        Log.Error($"[LevelManager] Cannot {action} - no current level, returning {result}");
        return false;
    }
}
