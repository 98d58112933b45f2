/*
 * Restores boards in the middle of a game and checks which completed categories
 * HydrateCompletionsFromCurrentState finds. The call also records what it finds, so calling it
 * again returns only what has become complete since then.
 */
using static Lexora.Domain.Tests.TestWords;

namespace Lexora.Domain.Tests;

public class HydrateTests
{
    [Fact]
    public void Completed_rows_and_picture_categories_are_recognized_on_a_restored_board()
    {
        // Picture category P has already been replaced by its icon tile. R is complete but hasn't been replaced yet.
        var board = Board("A1 A2 B1 B2 C1 P:C P1* P2* R1* R2* R:B", "0 1 8 9 2 4 3 5", rows: 4, columns: 2);

        var result = board.HydrateCompletionsFromCurrentState();

        Assert.Equal([0], result.NormalRows);
        Assert.Equal(["A"], result.NormalCategories);
        Assert.Equal(["P"], result.PictureMergeCategories);
        // Two words of A in the first row and the two of P that are no longer on the board. The
        // row of R doesn't count yet.
        Assert.Equal(4, board.CompletedWordsCount);
        Assert.True(board.Cells[0].IsRevealed);
        Assert.True(board.HydrateCompletionsFromCurrentState().IsEmpty);
    }

    [Fact]
    public void Row_with_a_locked_word_on_a_restored_board_is_completed_when_the_word_is_unlocked()
    {
        var obstacles = new TestObstacles { Boarded = { 0 } };
        var board = Board("A1 A2 B1 B2", "0 1 2 3", rows: 2, columns: 2, obstacles);

        Assert.Equal(["B"], board.HydrateCompletionsFromCurrentState().NormalCategories);
        // Unlocking alone reports nothing; the next call finds A and doesn't repeat B.
        obstacles.Boarded.Clear();
        Assert.Equal(["A"], board.HydrateCompletionsFromCurrentState().NormalCategories);
    }
}
