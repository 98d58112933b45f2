/*
 * Implements the lobby's path of levels on top of SaveManager, PlayerSave and the level
 * repository. A win is counted from the index at which the level was loaded, not from the current
 * progress.
 */
using System.Diagnostics.CodeAnalysis;

namespace Lexora.Levels;

/// <summary>The way of levels that leads through the lobby.</summary>
public sealed class MainPlay : KindOfPlay
{
    public override int CurrentLevel => SaveManager.CurrentLevel;

    /// <summary>The player can have come further on another device meanwhile.</summary>
    public override int LevelInPlay => LevelManager.Instance.LoadedAtIndex;

    public override bool IsPlayable => true;

    [AllowNull]
    public override BoardState Board
    {
        get => PlayerSave.Instance.BoardState;
        set => PlayerSave.Instance.BoardState = value;
    }

    public override string TitleKey => LocallyKeys.LEVEL_NO;

    public override LevelModeUI LookAhead => PlayButton.LookAhead;

    public override Task<Level?> GetLevel(int number) => LevelsRepositoryService.Instance.GetMainLevelAsync(number);

    public override void CompleteLevel()
    {
        var won = LevelInPlay;
        // Reported while CurrentLevel still has its value from before the win; GoTo raises it
        // afterwards.
        LevelsRepositoryService.Instance.MainLevelWon(won);
        // Winning level 7 at progress 7 moves on to 8, while progress that is already 9 stays 9.
        GoTo(Math.Max(CurrentLevel, won + 1));
    }

    public override void GoTo(int level) => SaveManager.CurrentLevel = level;

    /// <summary>
    /// The limit is inclusive: a level equal to ShowTitleUntilLevel still has a title.
    /// </summary>
    public override GameplayTitleMode TitleAbove(int level) =>
        level <= ConfigController.Instance.GetConfig<GameplaySettings>().ShowTitleUntilLevel
            ? GameplayTitleMode.Title
            : GameplayTitleMode.None;
}
