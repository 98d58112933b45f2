namespace Lexora.Gameplay;

/// <summary>
/// Gives the board the room that the window has: between its two bars, or over the whole height with the bars beside it
/// where the window is wide enough.
/// </summary>
public sealed class GameplayLayout : Component, IEventObserver<GridConfiguredEvent>
{
    /// <summary>Between the board and the edges of the window; above it lies the tag that names its kind.</summary>
    private const float Margin = 40;
    private const float SideMargin = 32;

    /// <summary>The top bar with the gap below it, and the row below the board with the gaps around it.</summary>
    private const float TopBarRoom = 180;
    private const float BottomBarRoom = 216;

    /// <summary>At the sides of a board the bars need so much to be read and hit.</summary>
    private const float MinColumnWidth = 860;
    private const float ColumnMargin = 48;
    private const float MaxTopBarScale = 1.25f;

    public required TopUIView TopBar { get; init; }

    public required GridController Board { get; init; }

    public required SafePaddingBottom BottomBar { get; init; }

    public required HintButton Hint { get; init; }

    public required MarkerBar Markers { get; init; }

    public void OnNotify(GridConfiguredEvent configured) => Arrange();

    protected override void OnEnabled()
    {
        Object.Stage!.Resized += Arrange;
        Arrange();
    }

    protected override void OnDisabled() => Object.Stage!.Resized -= Arrange;

    private void Arrange()
    {
        var (window, board) = (Box.ActualSize, Board.Box.Size);
        var height = Stage.CanvasHeight - AdsManager.BannerHeight;
        var between = Math.Min((window.X - 2 * SideMargin) / board.X, (height - TopBarRoom - BottomBarRoom) / board.Y);
        var beside = Math.Min((window.X - 2 * MinColumnWidth) / board.X, (height - 2 * Margin) / board.Y);
        if (beside > between)
        {
            PlaceBarsNextToBoard(beside, (window.X - beside * board.X) / 2);
        }
        else
        {
            PlaceBoardBetweenBars(Math.Max(1, between));
        }
    }

    private void PlaceBoardBetweenBars(float scale)
    {
        TopBar.ArrangeInLine(scale * Board.Box.Size.X);
        Put(TopBar.Box, 1, new(0, (Stage.CanvasHeight - TopBar.Box.Size.Y) / 2 - 40));
        Put(Board.Box, scale, new(0, Stage.CanvasHeight / 2 - TopBarRoom - scale * Board.Box.Size.Y / 2));
        BottomBar.Box.Scale = Vector2.One;
        BottomBar.UpdatePosition(Board);
        Hint.Arrange(isColumn: false);
        Markers.Arrange(isColumn: false);
    }

    /// <param name="column">The width of the room at each side.</param>
    private void PlaceBarsNextToBoard(float scale, float column)
    {
        var middle = new Vector2(0, AdsManager.BannerHeight / 2);
        var side = new Vector2((scale * Board.Box.Size.X + column) / 2, scale * Board.Box.Size.Y / 2);
        Put(Board.Box, scale, middle);

        TopBar.ArrangeInColumn();
        var size = Math.Min(MaxTopBarScale, (column - 2 * ColumnMargin) / TopBar.Box.Size.X);
        Put(TopBar.Box, size, middle + new Vector2(-side.X, side.Y - size * TopBar.Box.Size.Y / 2));

        size = Math.Min(1, (column - 2 * ColumnMargin) / BottomBar.Box.Size.X);
        Put(BottomBar.Box, size, middle + new Vector2(side.X, size * BottomBar.Box.Size.Y / 2 - side.Y));
        Hint.Arrange(isColumn: true);
        Markers.Arrange(isColumn: true, (middle.Y - BottomBar.Box.Position.Y) / size);
    }

    private static void Put(Box box, float scale, Vector2 place) => (box.Scale, box.Position) = (new(scale), place);
}
