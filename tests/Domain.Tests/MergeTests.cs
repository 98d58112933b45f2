/*
 * Checks what happens to a board when a swap completes a picture category. The row is removed, an
 * icon tile may take one of its cells, the words above fall, and hidden words fill the gaps. Each
 * test makes one swap and compares the returned delta, the visible board or both.
 */
using static Lexora.Domain.Tests.TestWords;

namespace Lexora.Domain.Tests;

public class MergeTests
{
    // Four rows of three words are visible. The last three words are hidden and form category D: the icon tile P, D2
    // and D3. When the picture category P is completed, the icon tile replaces its three words.
    private const string Words = "A1 A2 A3 B1 B2 B3 C1 C2 C3 P1* P2* P3* P:D D2 D3";
    /// <summary>
    /// Lists word indices cell by cell, with row 0 first. Row 0 is the bottom, so falling means
    /// moving to a lower row. Swapping cells 3 and 2 brings P3 (index 11) next to P1 and P2 and
    /// completes row 0.
    /// </summary>
    private const string Layout = "9 10 0 11 3 6 1 4 7 2 5 8 12 13 14";

    [Fact]
    public void Words_fall_and_hidden_words_fill_the_top_after_a_row_merges_into_a_picture()
    {
        var board = Board(Words, Layout, rows: 4, columns: 3);

        var merge = board.TrySwap(3, 2).CategoryCompletions.Single().Merge!.Value;

        // P takes cell 2, so column 2 does not move. Columns 0 and 1 each drop by one row, which
        // frees cells 9 and 10 for D3 and D2.
        Assert.Equal("A1 B1 P / A2 B2 C1 / A3 B3 C2 / D3 D2 C3", board.Visible());
        Assert.Equal(
            [(0, 3, 0), (1, 6, 3), (2, 9, 6), (3, 4, 1), (4, 7, 4), (5, 10, 7)],
            merge.Gravities.Select(move => (move.SequenceIndex, move.FromGridIndex, move.ToGridIndex))
        );
        Assert.Equal(
            [(14, 9), (13, 10)],
            merge.Promotes.Select(promote => (promote.SequenceIndex, promote.ToGridIndex))
        );
        Assert.False(board.TryGetCellBySequenceIndex(9, out _));
    }

    [Fact]
    public void Glued_and_locked_words_stay_in_place_while_other_words_fall_past_them()
    {
        // The numbers are word indices, not cells: A2 stays at cell 6 and B1 at cell 4. A3
        // therefore falls from cell 9 past A2 to cell 3, and B2 from cell 7 past B1 to cell 1.
        var obstacles = new TestObstacles { Glued = { 1 }, Boarded = { 3 } };
        var board = Board(Words, Layout, rows: 4, columns: 3, obstacles);

        board.TrySwap(3, 2);

        Assert.Equal("A1 B2 P / A3 B1 C1 / A2 B3 C2 / D3 D2 C3", board.Visible());
    }

    [Fact]
    public void Row_that_merges_into_a_picture_is_refilled_even_if_no_tile_replaces_it()
    {
        // With D1 in place of the icon tile, all three columns fall and the three hidden words
        // fill row 3. They make up category D, so the same swap causes a second completion.
        var board = Board(Words.Replace("P:D", "D1"), Layout, rows: 4, columns: 3);

        var delta = board.TrySwap(3, 2);

        Assert.Equal("P@0 D@3", delta.Completed());
        var merge = delta.CategoryCompletions[0].Merge!.Value;
        Assert.Null(merge.Substitute);
        Assert.Equal(3, merge.Removes.Count);
        Assert.Equal("A1 B1 C1 / A2 B2 C2 / A3 B3 C3 / D2 D1 D3", board.Visible());
    }

    [Fact]
    public void Row_that_is_completed_by_falling_words_is_detected()
    {
        // After the swap, B1 and B2 lie above P1 and P2. They fall beside the icon tile P, which
        // belongs to category B, and so complete row 0 again without another move.
        var board = Board("A1 A2 A3 B1 B2 P:B C1 C2 C3 P1* P2* P3*", "9 10 0 3 4 11 1 6 7 5 2 8", rows: 3, columns: 3);

        var delta = board.TrySwap(2, 5);

        Assert.Equal("P@0 B@0", delta.Completed());
        Assert.Equal("B1 B2 P / A2 C1 A1 / C3 A3 C2", board.Visible());
    }
}
