/*
 * Checks how a level is put on the board: where hidden words are placed on a new and on a restored
 * board, and that the next level takes over the tile objects of the previous one.
 */
namespace Lexora.Game.Tests.Board;

public sealed class SetupTests : BoardTest
{
    [Theory]
    [InlineData(false, "8 7 6")]
    [InlineData(true, "6 7 8")] // the saved order is already mirrored
    public void New_board_reverses_the_order_of_hidden_words_and_a_restored_board_keeps_the_saved_order(
        bool isResumed,
        string places
    )
    {
        // The six visible tiles take places 0 to 5, so hidden words start at 6. A new board puts
        // P, Q2 and Q3 at 8, 7 and 6.
        LoadBoard("P1* P2* A1 / A2 A3 P3*", hidden: "P:Q Q2 Q3", isResumed: isResumed);

        Assert.Equal(places, string.Join(' ', new[] { "P", "Q2", "Q3" }.Select(word => Tile(word).GridIndex)));
        Assert.Equal("P1 P2 A1 / A2 A3 P3", VisibleBoard());
    }

    [Fact]
    public void Tile_objects_are_reused_by_the_next_level()
    {
        LoadBoard("A1 B1 / B2 A2");
        var tiles = Board.words.ToHashSet();
        // Must be read before the second load, which cancels this token.
        var previous = Board.LevelEndToken;
        LoadBoard("C1 D1 / D2 C2");

        Assert.True(previous.IsCancellationRequested);
        Assert.True(tiles.SetEquals(Board.words));
        Assert.Equal("C1 D1 / D2 C2", VisibleBoard());

        EventManager.Instance.Notify(new ScreenTransitionCompletedEvent(ScreenType.MainMenu));
        Assert.Empty(Board.words);
        Assert.True(tiles.All(tile => !tile.Object.IsActiveInScene));
    }
}
