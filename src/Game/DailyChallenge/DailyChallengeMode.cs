/*
 * Connects the general level flow to the daily challenge by answering from shared objects instead
 * of its own fields. The level index, completion and availability come from DailyChallengeManager,
 * the board from the player's save and the levels from the repository, so this class holds no
 * state.
 */
using System.Diagnostics.CodeAnalysis;

namespace Lexora.DailyChallenge;

/// <summary>The game mode for levels of the daily challenge.</summary>
public sealed class DailyChallengeMode : GameMode
{
    public override int CurrentLevel => DailyChallengeManager.Instance.CurrentLevelIndex;

    public override bool IsPlayable => DailyChallengeManager.Instance.IsEnabled;

    [AllowNull]
    public override BoardState Board
    {
        get => PlayerSave.Instance.DailyChallengeBoardState;
        set => PlayerSave.Instance.DailyChallengeBoardState = value;
    }

    public override string TitleKey => LocallyKeys.DAILY_CHALLENGE_TITLE;

    public override LevelType? AnalyticsLevelType => LevelType.DailyChallenge;

    /// <summary>
    /// Null while no challenge level is active, so callers must handle a missing day.
    /// </summary>
    public override string? Day => DailyChallengeManager.ActiveLevel is { } active ? Format(active) : null;

    public override string LogFileName => "daily_challenge.log";

    public override LevelModeUI NextLevelMode => LevelModeUI.Emoji;

    public override Task<Level?> GetLevel(int number) =>
        LevelsRepositoryService.Instance.GetDailyChallengeLevelAsync(number);

    /// <summary>Formats a day for analytics.</summary>
    public static string Format(ActiveChallengeSaveEntry entry) =>
        entry.GetDay().ToString(AnalyticsController.DATE_FORMAT, CultureInfo.InvariantCulture);

    public override void CompleteLevel() => DailyChallengeManager.Instance.CompleteLevel();

    /// <summary>
    /// Changes nothing: CurrentLevel reads the manager's index, so the call is only logged.
    /// </summary>
    public override void SetCurrentLevel(int level) =>
        Log.Warning(
            "[LevelManager] SetLevelIndex called for Daily Challenge - index is managed by DailyChallengeManager"
        );

    /// <summary>
    /// Returned by reference, so an assignment through the result changes the field in the given
    /// save directly.
    /// </summary>
    public override ref LevelStatistics GetStatistics(LocalSaveConfigs save) => ref save.dailyChallengeLevelStats;

    public override bool SupportsLevelType(LevelType type) => true;

    public override LevelModeUI? GetSharedLevelMode(bool levelComplete) =>
        levelComplete ? LevelModeUI.DailyChallenge : null;
}
