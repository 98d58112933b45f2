/*
 * Checks what a swap changes on the board, in which order completed rows are processed, and which
 * swaps are refused. Boards are written as text: first the words, then the word index for each
 * cell, counted from the bottom row. Completed() writes each completion as category@row.
 */
using static Lexora.Domain.Tests.TestWords;

namespace Lexora.Domain.Tests;

public class SwapTests
{
    private const string ThreeCategories = "A1 A2 A3 B1 B2 B3 C1 C2 C3";

    [Fact]
    public void Rows_completed_by_a_swap_are_revealed_before_picture_rows_are_merged()
    {
        // The six cells take the first six numbers, and words 6, 7 and 8 wait outside the board.
        // Exchanging A1 in cell 2 with P3 in cell 5 completes A in row 1 and P in row 0 at once.
        var board = Board("A1 A2 A3 P1* P2* P3* P:Q Q1 Q2", "3 4 0 1 2 5 6 7 8", rows: 2, columns: 3);

        var delta = board.TrySwap(2, 5);

        // The changes are written as cell:word in three steps: the swap itself, the revealed row
        // of A, and the row of P refilled with Q.
        Assert.Equal(
            "2:5 5:0 | 3:1 4:2 5:0 | 0:8 1:7 2:6",
            string.Join(
                " | ",
                new[]
                {
                    delta.ChangedCells.Take(2),
                    delta.ChangedCells.Skip(2).Take(3),
                    delta.ChangedCells.Skip(5),
                }.Select(part => string.Join(' ', part.Select(change => $"{change.GridIndex}:{change.SequenceIndex}")))
            )
        );
        Assert.Equal("A@1 P@0 Q@0", delta.Completed());

        var a = delta.CategoryCompletions[0];
        var p = delta.CategoryCompletions[1];
        var q = delta.CategoryCompletions[2];
        Assert.Equal([3, 4, 5], a.CompletedCellGridIndices);
        Assert.Equal(["P", "Q"], a.RemainingCategories);
        // The count includes the rows completed before: 3 words of A and 3 of P make 6, and Q
        // makes 9. Q was not available on start because its words waited outside.
        Assert.Equal(
            (BoardCategoryCompleteKind.PictureMerge, 2, 6, true),
            (p.Kind, p.LastSwappedGridIndex, p.CompletedWordsCount, p.WasAllWordsAvailableOnStart)
        );
        Assert.Equal(
            (BoardCategoryCompleteKind.NormalCategory, 2, 9, false),
            (q.Kind, q.LastSwappedGridIndex, q.CompletedWordsCount, q.WasAllWordsAvailableOnStart)
        );

        var merge = p.Merge!.Value;
        // The picture word in the swapped cell 2 turns into word P of category Q. The other two
        // are removed, and the waiting words 8 and 7 take their cells.
        Assert.Equal([new(4, 1, "P2", "P"), new(3, 0, "P1", "P")], merge.Removes);
        Assert.Equal(new SubstituteOp(5, 6, 2, "P", "Q"), merge.Substitute);
        Assert.Equal([new(8, 0, "Q2", "Q"), new(7, 1, "Q1", "Q")], merge.Promotes);
        Assert.Empty(merge.Gravities);
        Assert.Empty(board.UncompletedCategories);
    }

    [Theory]
    [InlineData(3, 3, "the same cell")]
    [InlineData(3, 9, "an empty cell")]
    [InlineData(3, 0, "a revealed word")]
    public void Refused_swap_leaves_the_board_unchanged(int cell, int other, string reason)
    {
        // Row 0 is complete from the start but counts as revealed only after the detection call.
        // Cell 9 is one past the last cell.
        var board = Board(ThreeCategories, "0 1 2 3 4 6 5 7 8", rows: 3, columns: 3);
        board.DetectCompletionsAfterUnlock();
        var before = board.Cells.ToList();

        Assert.True(board.TrySwap(cell, other).IsEmpty, reason);
        Assert.Equal(before, board.Cells);
    }

    [Fact]
    public void Rows_completed_by_a_swap_are_processed_before_rows_that_were_already_complete()
    {
        var board = Board(ThreeCategories, "0 1 2 3 4 6 5 7 8", rows: 3, columns: 3);

        var delta = board.TrySwap(5, 6);

        Assert.Equal("C@2 B@1 A@0", delta.Completed());
        // A was not touched by the swap, so the last cell of its row, 2, stands in for the swapped
        // cell.
        Assert.Equal([6, 5, 2], delta.CategoryCompletions.Select(completion => completion.LastSwappedGridIndex));
    }

    [Fact]
    public void Category_names_are_compared_ignoring_case()
    {
        var board = Board("A1 A2:a B1 B2", "0 2 1 3", rows: 2, columns: 2);

        Assert.Equal("B@1 A@0", board.TrySwap(1, 2).Completed());
        Assert.Equal(["A", "B"], board.AllCategories);
    }

    [Fact]
    public void Rows_are_checked_for_completion_only_after_the_whole_glued_group_has_moved()
    {
        var board = Board("A1 A2 A3 A4 B1 B2 B3 B4 C1 C2 C3 C4", "0 4 5 6 7 8 9 10 11 1 2 3", rows: 3, columns: 4);

        // The pairs are word indices, not cells. After the first pair row 0 holds B4 B1 B2 B3,
        // which would count as complete if rows were checked too early. The second pair moves B4
        // away again.
        var delta = board.TrySwapPairs([(0, 7), (7, 11)]);

        Assert.Equal("C4 B1 B2 B3 / A1 C1 C2 C3 / B4 A2 A3 A4", board.Visible());
        Assert.Empty(delta.CategoryCompletions);
    }

    [Fact]
    public void Glued_group_cannot_displace_a_revealed_word()
    {
        var board = Board("A1 A2 B1 B2 C1 C2", "0 1 2 4 3 5", rows: 3, columns: 2);
        board.DetectCompletionsAfterUnlock();

        // The second pair hits the revealed A1, so the first pair must not be applied either.
        Assert.True(board.TrySwapPairs([(3, 2), (2, 0)]).IsEmpty);
        Assert.Equal("A1 A2 / B1 C1 / B2 C2", board.Visible());
    }

    [Fact]
    public void Row_is_completed_when_its_locked_word_is_unlocked()
    {
        var obstacles = new TestObstacles { Boarded = { 1 } };
        var board = Board("A1 A2 B1 B2", "0 2 1 3", rows: 2, columns: 2, obstacles);

        // A2 is boarded. It can be moved, but its row is not complete until the board is asked
        // again after the unlocking.
        Assert.Equal("B@1", board.TrySwap(1, 2).Completed());
        obstacles.Boarded.Clear();
        Assert.Equal("A@0", board.DetectCompletionsAfterUnlock().Completed());
        Assert.True(board.DetectCompletionsAfterUnlock().IsEmpty);
    }
}
