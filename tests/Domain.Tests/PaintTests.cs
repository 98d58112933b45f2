/*
 * Checks painting cells and then completing a color. If the painted cells form a whole category,
 * its words are gathered in one row; otherwise wrong paint is cleared. Painting and color queries
 * use grid indices, while the preserved and cleared lists use word indices, so the two must not be
 * mixed up.
 */
using static Lexora.Domain.Tests.TestWords;

namespace Lexora.Domain.Tests;

public class PaintTests
{
    private static BoardModel PaintedBoard(params int[] cells)
    {
        // The rows are A1 B1 / C1 A2 / B2 C2, so no category starts out complete. Cells 0 and 3
        // hold category A, while cells 0 and 1 hold words of different categories.
        var board = Board("A1 A2 B1 B2 C1 C2", "0 2 4 1 3 5", rows: 3, columns: 2);
        foreach (var cell in cells)
        {
            Assert.Single(board.TryPaint(cell, 0).ChangedCells);
        }

        return board;
    }

    [Fact]
    public void Completely_painted_category_moves_to_the_row_that_already_has_most_of_its_words()
    {
        var board = PaintedBoard(0, 3);

        var delta = board.TryCompletePaintedCategory(0, null);

        // Rows 0 and 1 each hold one word of A, and row 1 is chosen. A1 therefore trades places
        // with C1 (index 4) between cells 0 and 2.
        Assert.Equal("C1 B1 / A1 A2 / B2 C2", board.Visible());
        Assert.Equal(
            [
                new(0, 4, BoardChangeKind.Swapped),
                new(2, 0, BoardChangeKind.Swapped),
                new(2, 0, BoardChangeKind.Revealed),
                new(3, 1, BoardChangeKind.Revealed),
            ],
            delta.ChangedCells
        );
        Assert.Equal("A@1", delta.Completed());
        var gather = delta.PaintCompletion!.Value;
        Assert.Equal((BoardPaintCompleteKind.Gather, "A", 1), (gather.Kind, gather.Category, gather.TargetRow));
        // These are the positions before the swap; afterwards the words are in cells 2 and 3.
        Assert.Equal([0, 3], gather.PaintedCellGridIndices);
        Assert.Equal([new(0, 0, 2, 4)], gather.Swaps);
    }

    [Fact]
    public void Clearing_wrong_paint_keeps_the_paint_of_words_that_are_marked_as_preserved()
    {
        var board = PaintedBoard(0, 1);

        // The 2 is the word index of B1, which lies in cell 1. Only A1 loses its paint, and -1
        // means unpainted.
        var delta = board.TryCompletePaintedCategory(0, [2]);

        Assert.Equal(BoardPaintCompleteKind.Reset, delta.PaintCompletion!.Value.Kind);
        Assert.Equal([0], delta.PaintCompletion.Value.ClearedCellSequenceIndices);
        Assert.Equal((-1, 0), (board.GetPaintColor(0), board.GetPaintColor(1)));
    }

    [Fact]
    public void Category_is_not_completed_if_too_few_of_its_words_are_painted()
    {
        Assert.True(PaintedBoard(0).TryCompletePaintedCategory(0, null).IsEmpty);
        // Both painted words are preserved here, so there is nothing to clear and the delta is
        // empty.
        Assert.True(PaintedBoard(0, 1).TryCompletePaintedCategory(0, [0, 2]).IsEmpty);
    }

    [Fact]
    public void Painting_a_word_twice_with_the_same_color_has_no_effect()
    {
        var board = PaintedBoard(0);

        Assert.True(board.TryPaint(0, 0).IsEmpty);
        // Another color replaces the old one without unpainting first. Cell 99 is outside the six
        // cells of the board and is ignored without an exception.
        Assert.False(board.TryPaint(0, 3).IsEmpty);
        Assert.Equal(3, board.GetPaintColor(0));
        Assert.False(board.TryUnpaint(0).IsEmpty);
        Assert.True(board.TryUnpaint(0).IsEmpty);
        Assert.True(board.TryPaint(99, 0).IsEmpty);
    }
}
