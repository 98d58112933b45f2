/*
 * Checks how BoardModel places level words on the grid, finds categories that can be completed at
 * the start, and treats invalid or default values. Words builds the input from short names, and
 * Visible turns the board into text, with rows separated by a slash.
 */
using static Lexora.Domain.Tests.TestWords;

namespace Lexora.Domain.Tests;

public class BoardModelTests
{
    [Fact]
    public void Board_is_filled_in_the_order_of_the_saved_word_indices_and_skips_invalid_ones()
    {
        var words = Words("A1 A2 X B1 B2 C1");
        // The emptied word is dropped before the indices are applied, so they count over A1 A2 B1
        // B2 C1. Then -1 and 5 are out of range, and 4, 0, 3, 1, 2 give C1 A1 B2 A2, with B1
        // hidden in fifth place.
        words[2].SetWordText("");

        var board = BoardModel.FromLevelCells(words, [4, -1, 0, 5, 3, 1, 2], (2, 2), null);

        Assert.Equal("C1 A1 / B2 A2", board.Visible());
        Assert.Equal(
            [(4, 2)],
            board.Cells.Where(cell => cell.IsHidden).Select(cell => (cell.GridIndex, cell.SequenceIndex))
        );
    }

    [Fact]
    public void Category_can_be_completed_from_the_start_only_if_a_full_row_of_its_words_is_visible()
    {
        var words = Words("A1 A2 B1 B2 B3 C1 C2");

        var board = BoardModel.FromLevelCells(words, null, (3, 2), [0, 1, 2, 3, 4, 5, 6]);

        Assert.Equal(["A"], board.CategoriesAvailableOnStart);
        // The lookup ignores case, so "a" finds "A".
        Assert.True(board.IsCategoryAvailableOnStart("a"));
        Assert.Empty(BoardModel.FromLevelCells(words, null, (3, 2), null).CategoriesAvailableOnStart);
    }

    [Fact]
    public void Creating_a_board_with_invalid_arguments_throws_an_exception()
    {
        Assert.Throws<ArgumentNullException>("levelCells", () => BoardModel.FromLevelCells(null!, null, (2, 2), null));
        Assert.Throws<ArgumentOutOfRangeException>("gridDims", () =>
            BoardModel.FromLevelCells([], null, (-1, 2), null)
        );
    }

    [Fact]
    public void Default_values_of_board_result_structs_contain_no_null_strings_or_lists()
    {
        // A default struct skips its constructor, so null has to be replaced on reading.
        Assert.Equal("", default(BoardCell).WordText);
        Assert.Empty(default(BoardCategoryCompleteResult).RemainingCategories);
        Assert.Empty(default(BoardMergeResult).Removes);
        Assert.True(default(BoardDelta).IsEmpty);
        // A completion makes the delta non-empty even when its own lists are empty.
        Assert.False((BoardDelta.Empty with { PaintCompletion = BoardColorCompleteResult.Reset(0, [], []) }).IsEmpty);
        Assert.Equal(
            new BoardCell(1, null!, "", "", "", false, false, false, false, 0, -1),
            new BoardCell(1, "", "", "", "", false, false, false, false, 0, -1)
        );
    }
}
