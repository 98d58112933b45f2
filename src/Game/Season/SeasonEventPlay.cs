/*
 * Supplies the season event's levels as a KindOfPlay by forwarding to SeasonEventManager,
 * LevelsRepositoryService and PlayerSave, without state of its own.
 */
using System.Diagnostics.CodeAnalysis;

namespace Lexora.SeasonEvent;

/// <summary>The levels of the season event.</summary>
public sealed class SeasonEventPlay : KindOfPlay
{
    public override int CurrentLevel => SeasonEventManager.Instance.CurrentLevelIndex;

    public override bool IsPlayable => LevelsRepositoryService.Instance.IsSeasonEventCollectionAvailable;

    /// <summary>
    /// The window check comes first, so a board left over from an expired event doesn't count as
    /// waiting.
    /// </summary>
    public override bool IsBoardWaiting => SeasonEventManager.Instance.HasWindow && base.IsBoardWaiting;

    [AllowNull]
    public override BoardState Board
    {
        // Same save slot as SeasonEventMode.Board, so a write through either is seen by both.
        get => PlayerSave.Instance.SeasonEventBoardState;
        set => PlayerSave.Instance.SeasonEventBoardState = value;
    }

    public override string TitleKey => LexoraKeys.SEASON_EVENT_LEVEL_NO;

    public override LevelType? AnalyticsType => LevelType.SeasonEvent;

    public override LevelModeUI LookAhead => LevelModeUI.SeasonEvent;

    public override Task<Level?> GetLevel(int number) =>
        LevelsRepositoryService.Instance.GetSeasonEventLevelAsync(number);

    /// <summary>
    /// The manager counts the win only if the loaded level's number exceeds the saved count: with 4
    /// completed, level 5 counts but level 4 doesn't.
    /// </summary>
    public override void CompleteLevel() => SeasonEventManager.Instance.CompleteLevel();

    public override LevelModeUI? LookOf(bool levelComplete) => LevelModeUI.SeasonEvent;

    public override GameplayTitleMode TitleAbove(int level) => GameplayTitleMode.SeasonLevel;
}
