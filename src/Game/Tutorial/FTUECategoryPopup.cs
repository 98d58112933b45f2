namespace Lexora.FTUE;

/// <summary>Tutorial for completing a category: one drag completes its row.</summary>
public sealed class FTUECategoryPopup : DragTutorial
{
    public const int From = 7;
    public const int To = 11;

    private FTUECategoryPopup()
        : base(From, To, LocallyKeys.FTUE_MOVE_TILE_DESC, LocallyKeys.FTUE_CATEGORY_COMPLETE_DESC) { }

    public static SceneObject BuildTutorial() => new FTUECategoryPopup().Build();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        EventManager.Instance.Notify(
            new FTUECategoryStartedEvent(LevelManager.CurrentLevelIndex(GameManager.Instance.CurrentGameType))
        );
        if (CategoryManager.Instance.IsAnyCategoryFound())
        {
            Finish();
        }
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EventManager.Instance?.Notify(
            new FTUECategoryCompletedEvent(LevelManager.CurrentLevelIndex(GameManager.Instance.CurrentGameType))
        );
    }

    /// <summary>Outline of the completed row.</summary>
    protected override Cutout GetResult()
    {
        var board = WordManager.Instance;
        return GetRow(
            Enumerable
                .Range(0, board.Grid.VisibleRows)
                .FirstOrDefault(board.IsRowRevealed, To / board.Grid.VisibleColumns)
        );
    }
}
