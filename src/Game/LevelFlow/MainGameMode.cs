/*
 * Connects the main game to saved progress, the saved board and the level repository. The player's
 * progress and the level on the board are separate numbers, and CompleteLevel brings them together
 * after a win.
 */
using System.Diagnostics.CodeAnalysis;

namespace Lexora.Levels;

/// <summary>The main game, whose levels form the path in the lobby.</summary>
public sealed class MainGameMode : GameMode
{
    public override int CurrentLevel => SaveManager.CurrentLevel;

    // Don't use CurrentLevel, because it can increase during the level if another device has synced more progress.
    public override int LevelInPlay => LevelManager.Instance.MainLevelIndexAtLoad;

    public override bool IsPlayable => true;

    [AllowNull]
    public override BoardState Board
    {
        get => PlayerSave.Instance.BoardState;
        set => PlayerSave.Instance.BoardState = value;
    }

    public override string TitleKey => LocallyKeys.LEVEL_NO;

    public override LevelModeUI NextLevelMode => PlayButton.NextLevelModeUI;

    public override Task<Level?> GetLevel(int number) => LevelsRepositoryService.Instance.GetMainLevelAsync(number);

    public override void CompleteLevel()
    {
        // Read before the progress changes, so that the repository is told about the level that
        // was won.
        var won = LevelInPlay;
        var packLevel = LevelManager.Instance.CurrentLoadedLevel?.levelNumber ?? 0;
        // Progress never drops here. Winning level 12 at progress 12 gives 13, but if a sync has
        // already raised it to 20, it stays 20.
        SetCurrentLevel(Math.Max(CurrentLevel, won + 1));
        LevelsRepositoryService.Instance.OnMainLevelWon(won, packLevel);
    }

    public override void SetCurrentLevel(int level) => SaveManager.CurrentLevel = level;

    public override GameplayTitleMode GetTitleMode(int level) =>
        level <= ConfigController.Instance.GetConfig<GameplaySettings>().ShowTitleUntilLevel
            ? GameplayTitleMode.Title
            : GameplayTitleMode.None;
}
