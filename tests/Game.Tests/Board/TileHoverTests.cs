/*
 * Checks how tiles react to a mouse pointer that doesn't drag them. The first test moves the
 * pointer over free, glued and locked tiles and lists those whose face is raised; the second one
 * presses and releases a tile in place and follows the sideways slide of its face until it is back
 * at rest.
 */
namespace Lexora.Game.Tests.Board;

public sealed class TileHoverTests : BoardTest
{
    [Fact]
    public void Only_tiles_that_can_be_dragged_rise_under_the_mouse_pointer()
    {
        // B2 and C2 are glued and so rise together, while A3 is locked by a plank and stays down.
        LoadBoard("A1 B1 C1 / B2 C2 A2 / C3 A3 B3", glued: "B2 C2", planks: "B1 > A3");
        Run(1);
        BeginPlay();
        Run(1);

        Assert.Equal("A1", RisenUnder("A1"));
        Assert.Equal("B2 C2", RisenUnder("B2"));
        Assert.Equal("", RisenUnder("A3"));

        Stage.Pointer.Leave();
        Run(0.5);
        Assert.Equal("", Risen());

        // A tutorial starts and ends while the pointer rests on a tile.
        Assert.Equal("A1", RisenUnder("A1"));
        // The pointer doesn't move from here on, so the tile has to follow the change of the
        // restriction by itself.
        VexInputModule.Instance.RestrictInput(Tile("C1").Object);
        Run(0.5);
        Assert.Equal("", Risen());
        VexInputModule.Instance.ResetRestriction();
        Run(0.5);
        Assert.Equal("A1", Risen());

        string RisenUnder(string word)
        {
            Stage.Pointer.Move(Tile(word).Box.CanvasPosition);
            Run(0.5);
            return Risen();
        }

        string Risen() =>
            string.Join(
                ' ',
                Board.words.Where(static tile => Face(tile).Offset.Y > 1).Select(static tile => tile.WordText).Order()
            );
    }

    [Fact]
    public void Clicking_a_tile_without_dragging_it_plays_a_short_slide_animation()
    {
        LoadBoard("A1 B1 C1 / B2 C2 A2 / C3 A3 B3");
        Run(1);
        BeginPlay();
        Run(1);
        var tile = Tile("A1");
        Stage.Pointer.Press(tile.Box.CanvasPosition);
        Run(0.1);
        Stage.Pointer.Release(tile.Box.CanvasPosition);
        Run(0.3);
        Assert.True(Math.Abs(Face(tile).Offset.X) > 20);

        Run(1);
        Assert.Equal(0, Face(tile).Offset.X, 0.01f);
        Assert.Equal("A1 B1 C1 / B2 C2 A2 / C3 A3 B3", VisibleBoard());
    }

    /// <summary>
    /// Animations move this child, not the tile's own box, so its offset shows whether a tile is
    /// raised or sliding.
    /// </summary>
    private static Box Face(WordItem tile) => tile.Object.Find("Tile")!.Box;
}
