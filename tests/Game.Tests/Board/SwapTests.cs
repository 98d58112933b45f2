/*
 * Checks the rules for dropping a tile: a single tile trades places with its target, a glued group
 * moves as a whole, and an invalid drop changes neither the board nor the number of moves. Each
 * test lays out rows as text, names the glued words, drops one tile onto another and compares the
 * resulting rows.
 */
namespace Lexora.Game.Tests.Board;

public sealed class SwapTests : BoardTest
{
    [Fact]
    public void Dropped_tile_swaps_places_with_the_tile_under_it()
    {
        LoadBoard("A1 B1 / B2 A2");

        Drop("A1", onto: "A2");

        Assert.Equal("A2 B1 / B2 A1", VisibleBoard());
        Assert.Equal("A2 B1 / B2 A1", SavedBoard());
        Assert.Equal(1, SaveManager.GetSwipesMade(GameType.MainGame));
    }

    [Theory]
    [InlineData("B1", "A1")] // onto a completed row
    [InlineData("B1", "C1")] // single tile onto a glued one
    [InlineData("C1", "A1")] // glued group onto a completed row
    [InlineData("C2", "B1")] // glued group across the edge of the board
    public void Invalid_swap_returns_the_tile_and_costs_no_move(string word, string onto)
    {
        const string Rows = "B1 C1 C2 / D3 B2 D1 / B3 D2 C3 / A1 A2 A3";
        LoadBoard(Rows, glued: "C1 C2", isResumed: true);
        BeginPlay(isResumed: true);
        // A recorded event would mean that the rejected drop was charged as a move.
        Record<MoveMadeEvent>(_ => "paid");
        Run(2);

        Drop(word, onto);

        Assert.Empty(Received);
        Assert.Equal(Rows, VisibleBoard());
        Assert.Equal(Rows, SavedBoard());
    }

    [Theory]
    [InlineData("C1", "B1", "D1 D2 / B1 B2 / C1 C2 / A1 A2")]
    [InlineData("C2", "A2", "D1 D2 / A1 A2 / B1 B2 / C1 C2")]
    public void Glued_tiles_move_together(string word, string onto, string expected)
    {
        // The whole group shifts by the distance of the dragged tile. C2 onto A2 is two rows down,
        // so rows C and A trade places and row B stays.
        LoadBoard("D1 D2 / C1 C2 / B1 B2 / A1 A2", glued: "C1 C2");

        Drop(word, onto);

        Assert.Equal(expected, VisibleBoard());
    }

    [Fact]
    public void Glued_group_can_move_to_slots_that_overlap_its_old_ones()
    {
        // The pair moves from slots 0 and 1 to slots 1 and 2. Only C1 is displaced, and it takes
        // slot 0, the only one left free.
        LoadBoard("A1 B1 C1 D1", glued: "A1 B1");

        Drop("A1", onto: "B1");

        Assert.Equal("C1 A1 B1 D1", VisibleBoard());
    }

    [Fact]
    public void Glued_tiles_displaced_by_a_drop_keep_their_arrangement()
    {
        // G1 to G3 move up from rows 2 to 4 to rows 0 to 2. P1 and P2 go to the freed rows 3 and
        // 4, in their old order.
        LoadBoard("P1 A1 / P2 A2 / G1 B1 / G2 B2 / G3 C1", glued: "G1 G2 G3, P1 P2");

        Drop("G1", onto: "P1");

        Assert.Equal("G1 A1 / G2 A2 / G3 B1 / P1 B2 / P2 C1", VisibleBoard());
        Assert.Equal(VisibleBoard(), SavedBoard());
    }

    [Fact]
    public void Glued_pair_dropped_across_the_board_edge_returns_and_costs_no_move()
    {
        // With G1 in the last column, G2 would need a fourth one.
        const string Rows = "A1 B1 C1 / B2 G1 G2 / C2 A2 A3";
        LoadBoard(Rows, glued: "G1 G2");
        Record<MoveMadeEvent>(_ => "paid");

        Drop("G1", onto: "C1");

        Assert.Empty(Received);
        Assert.Equal(Rows, VisibleBoard());
    }

    [Fact]
    public void Restored_board_removes_glue_between_words_that_are_not_adjacent()
    {
        // C1 ends the first row and B2 starts the second, so they follow each other in order but
        // don't touch. B1 lies directly above C2 and keeps its glue.
        LoadBoard("A1 B1 C1 / B2 C2 A2 / C3 A3 B3", glued: "C1 B2, B1 C2", isResumed: true);

        Assert.Equal(["B1", "C2"], Board.words.Where(word => word.IsGlued).Select(word => word.WordText).Order());
        Drop("B2", onto: "A2");
        Assert.StartsWith("A1 B1 C1 / A2 C2 B2", VisibleBoard());
    }

    [Theory]
    [InlineData(0.4f, "B1")]
    [InlineData(0.6f, "C1")]
    [InlineData(-0.97f, null)]
    public void Drop_target_is_the_tile_with_the_largest_overlap(float way, string? expected)
    {
        LoadBoard("A1 B1 C1 / A2 B2 C2");
        Run(2);
        var from = Tile("B1").Box.Position;
        var to = Tile("C1").Box.Position;
        // A factor of -0.97 goes past B1 to the left, almost to A1's own place, where no other
        // tile is a target.
        Tile("A1").Box.Position = Vector2.Lerp(from, to, way);

        Assert.Equal(expected, Board.FindWordUnderDraggedPosition(Tile("A1"))?.WordText);
    }
}
