namespace Lexora.Gameplay;

/// <summary>
/// Sizes the board to the window: between the top and the bottom bar, or over the full height with the bars next to it
/// if the window is wide enough.
/// </summary>
public sealed class GameplayLayout : Component, IEventObserver<GridConfiguredEvent>
{
    /// <summary>
    /// Gap between the board and the upper or lower edge of the window. It contains the tag of the level type.
    /// </summary>
    private const float Margin = 40;
    private const float SideMargin = 32;

    /// <summary>Height reserved for the bars above and below the board, including the gaps around them.</summary>
    private const float TopBarRoom = 180;
    private const float BottomBarRoom = 216;

    /// <summary>Min width of the space next to the board in which the bars are readable and easy to click.</summary>
    private const float MinColumnWidth = 860;
    private const float ColumnMargin = 48;
    private const float MaxColumnScale = 1.25f;

    public required TopUIView TopBar { get; init; }

    public required GridController Board { get; init; }

    public required SafePaddingBottom BottomBar { get; init; }

    public required HintButton Hint { get; init; }

    public required MarkerBar Markers { get; init; }

    public void OnNotify(GridConfiguredEvent configured) => Arrange();

    protected override void OnEnabled()
    {
        Subscribe(Arrange, on => Object.Stage!.Resized += on, off => Object.Stage!.Resized -= off);
        Subscribe(Arrange, Locally.ObserveLanguage, Locally.StopObservingLanguage);
    }

    private void Arrange()
    {
        var window = Box.ActualSize;
        var board = Board.Box.Size;
        var height = Stage.CanvasHeight - AdsManager.BannerHeight;
        var scaleBetweenBars = Math.Min(
            (window.X - (2 * SideMargin)) / board.X,
            (height - TopBarRoom - BottomBarRoom) / board.Y
        );
        var scaleNextToBars = Math.Min((window.X - (2 * MinColumnWidth)) / board.X, (height - (2 * Margin)) / board.Y);
        if (scaleNextToBars > scaleBetweenBars)
        {
            PlaceBarsNextToBoard(scaleNextToBars, (window.X - (scaleNextToBars * board.X)) / 2);
        }
        else
        {
            PlaceBoardBetweenBars(Math.Max(1, scaleBetweenBars));
        }
    }

    private void PlaceBoardBetweenBars(float scale)
    {
        TopBar.ArrangeInLine(scale * Board.Box.Size.X);
        Put(TopBar.Box, 1, new(0, (Stage.CanvasHeight - TopBar.Box.Size.Y) / 2 - 40));
        Put(Board.Box, scale, new(0, Stage.CanvasHeight / 2 - TopBarRoom - scale * Board.Box.Size.Y / 2));
        Hint.Arrange(isColumn: false);
        BottomBar.Box.Size = HintButton.RowSize;
        BottomBar.Box.Scale = Vector2.One;
        BottomBar.UpdatePosition(Board);
        Markers.Arrange(isColumn: false);
    }

    /// <summary>
    /// Places the top bar at the board's upper left corner and the bottom bar at its upper right corner, with the same
    /// scale. In right-to-left languages they change sides.
    /// </summary>
    /// <param name="column">Width of the free space on each side of the board.</param>
    private void PlaceBarsNextToBoard(float boardScale, float column)
    {
        var center = new Vector2(0, AdsManager.BannerHeight / 2);
        Put(Board.Box, boardScale, center);

        TopBar.ArrangeInColumn();
        Hint.Arrange(isColumn: true);
        BottomBar.Box.Size = HintButton.ColumnRowSize;
        var scale = Math.Min(MaxColumnScale, (column - (2 * ColumnMargin)) / TopBar.Box.Size.X);
        var corner = (boardScale * Board.Box.Size / 2) + new Vector2(ColumnMargin, 0);
        var topBar = scale * TopBar.Box.Size / 2;
        var bottomBar = scale * BottomBar.Box.Size / 2;
        var end = Locally.IsRightToLeft ? -1 : 1;
        Put(TopBar.Box, scale, center + new Vector2(-end * (corner.X + topBar.X), corner.Y - topBar.Y));
        Put(BottomBar.Box, scale, center + new Vector2(end * (corner.X + bottomBar.X), corner.Y - bottomBar.Y));
        Markers.Arrange(isColumn: true, (center.Y - BottomBar.Box.Position.Y) / scale);
    }

    private static void Put(Box box, float scale, Vector2 position)
    {
        box.Scale = new(scale);
        box.Position = position;
    }
}
