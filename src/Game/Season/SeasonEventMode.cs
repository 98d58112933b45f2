/*
 * Routes level flow to the season event and keeps no state itself: level number, window state and
 * completion go through SeasonEventManager, levels and playability through
 * LevelsRepositoryService, and the board through PlayerSave.
 */
using System.Diagnostics.CodeAnalysis;

namespace Lexora.SeasonEvent;

/// <summary>Game mode of the season event's levels.</summary>
public sealed class SeasonEventMode : GameMode
{
    public override int CurrentLevel => SeasonEventManager.Instance.CurrentLevelIndex;

    public override bool IsPlayable => LevelsRepositoryService.Instance.IsSeasonEventCollectionAvailable;

    /// <summary>
    /// Once the event has no window, for example because it expired uncompleted, this is false
    /// without asking the base class.
    /// </summary>
    public override bool CanResumeLevel => SeasonEventManager.Instance.HasWindow && base.CanResumeLevel;

    /// <summary>
    /// Lets callers assign null although the property's type is non-nullable.
    /// </summary>
    [AllowNull]
    public override BoardState Board
    {
        get => PlayerSave.Instance.SeasonEventBoardState;
        set => PlayerSave.Instance.SeasonEventBoardState = value;
    }

    public override string TitleKey => LexoraKeys.SEASON_EVENT_LEVEL_NO;

    public override LevelType? AnalyticsLevelType => LevelType.SeasonEvent;

    public override LevelModeUI NextLevelMode => LevelModeUI.SeasonEvent;

    public override Task<Level?> GetLevel(int number) =>
        LevelsRepositoryService.Instance.GetSeasonEventLevelAsync(number);

    public override void CompleteLevel() => SeasonEventManager.Instance.CompleteLevel();

    public override LevelModeUI? GetSharedLevelMode(bool levelComplete) => LevelModeUI.SeasonEvent;

    public override GameplayTitleMode GetTitleMode(int level) => GameplayTitleMode.SeasonLevel;
}
