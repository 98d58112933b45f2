/*
 * Checks the geometry of the grid: cell sizes, slot numbers, the closest slot and swap directions.
 * Slot 0 is at the bottom right, and the numbers rise to the left and then upwards.
 */
namespace Lexora.Game.Tests.Board;

public sealed class GridTests : BoardTest
{
    [Theory]
    [InlineData(6, 4, 236, 200)]
    [InlineData(4, 4, 236, 306)]
    [InlineData(8, 5, 186.4f, 170)]
    public void Tiles_fill_the_board_for_every_grid_size(int rows, int columns, float width, float height)
    {
        Grid.ConfigureGrid((rows, columns), LevelModeUI.Normal);

        // The widths agree with a gap of 12 units between columns: 4 × 236 + 3 × 12 and 5 × 186.4
        // + 4 × 12 both give 980.
        Assert.Equal(new Vector2(width, height), Grid.CellSize);
        var tray = Grid.Box.CanvasRect;
        var first = Grid.GetPlaceholderCellAtIndex(0)!.Box.CanvasRect;
        var last = Grid.GetPlaceholderCellAtIndex(rows * columns - 1)!.Box.CanvasRect;
        Assert.Equal((18f, 18f), (tray.Right - first.Right, tray.Bottom - first.Bottom));
        Assert.Equal((18f, 18f), (MathF.Round(last.Left - tray.Left), MathF.Round(last.Top - tray.Top)));
    }

    [Fact]
    public void Grid_returns_the_slot_closest_to_a_position()
    {
        LoadBoard("A1 A2 / B1 B2");
        Assert.Equal(2, Grid.GetClosestSlotToPosition(Grid.GetCellPosition(2) + new Vector2(90, -40)));

        Grid.ClearGrid();
        Assert.Equal(-1, Grid.GetClosestSlotToPosition(default));
    }

    [Theory]
    [InlineData("A1", "A2", TileSwapDirection.RightNear)]
    [InlineData("A3", "A1", TileSwapDirection.Left)]
    [InlineData("A1", "B2", TileSwapDirection.DownNear)]
    [InlineData("C1", "A1", TileSwapDirection.Up)]
    public void Swap_direction_is_computed_from_the_tile_positions(string from, string to, TileSwapDirection direction)
    {
        LoadBoard("C3 C2 C1 / B3 B2 B1 / A3 A2 A1");

        // The direction points from the second tile back to the first. A2 is left of A1, which
        // gives RightNear; A3 is two columns left of A1, which gives Left without Near. For the
        // diagonal pair A1 and B2 the vertical direction wins.
        Assert.Equal(direction, Grid.GetSwapDirection(Tile(from), Tile(to)));
    }
}
