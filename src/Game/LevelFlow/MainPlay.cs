using System.Diagnostics.CodeAnalysis;

namespace Lexora.Levels;

/// <summary>The way of levels that leads through the lobby.</summary>
public sealed class MainPlay : KindOfPlay
{
    public override int CurrentLevel => SaveManager.CurrentLevel;

    public override bool IsPlayable => true;

    [AllowNull]
    public override BoardState Board { get => PlayerSave.Instance.BoardState; set => PlayerSave.Instance.BoardState = value; }

    public override string TitleKey => LocallyKeys.LEVEL_NO;

    public override LevelModeUI LookAhead => PlayButton.LookAhead;

    public override Task<Level?> GetLevel(int number) => LevelsRepositoryService.Instance.GetMainLevelAsync(number);

    /// <summary>Who is signed in late can have come further elsewhere, while this level was in play.</summary>
    public override void CompleteLevel()
    {
        var won = LevelManager.Instance.LoadedAtIndex;
        LevelsRepositoryService.Instance.MainLevelWon(won);
        GoTo(Math.Max(CurrentLevel, won + 1));
    }

    public override void GoTo(int level) => SaveManager.CurrentLevel = level;

    public override GameplayTitleMode TitleAbove(int level) =>
        level <= ConfigController.Instance.GetConfig<GameplaySettings>().ShowTitleUntilLevel ? GameplayTitleMode.Title : GameplayTitleMode.None;
}
