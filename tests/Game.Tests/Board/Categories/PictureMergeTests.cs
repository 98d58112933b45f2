/*
 * Checks how a completed picture category turns into a single tile. The tests share one board and
 * complete P by moving P3 onto C1, which makes the third row P1 P2 P3. The hidden words decide
 * what follows: P:D supplies the icon tile P, itself a word of category D, and the others refill
 * the top.
 */
namespace Lexora.Game.Tests.Board.Categories;

public sealed class PictureMergeTests : BoardTest
{
    private const string Rows = "A1 B2 C3 / B1 C2 A3 / P1* P2* C1 / A2 B3 P3*";

    [Fact]
    public void Words_of_a_completed_picture_category_merge_into_its_icon_and_the_board_refills()
    {
        Record<PictureCategoryFoundEvent>(found => $"{found.oldCategoryName} merges into {found.word.WordText}");
        Record<CategoryRevealedEvent>(revealed => $"{revealed.categoryName} is found");
        LoadBoard(Rows, hidden: "P:D D1 D2");

        Drop("P3", onto: "C1");

        // P takes the slot of P3, so only the first two columns have a gap. Their upper tiles fall
        // by one row, and D1 and D2 fill the top from right to left.
        Assert.Equal("D2 D1 C3 / A1 B2 A3 / B1 C2 P / A2 B3 C1", VisibleBoard());
        Assert.Equal(VisibleBoard(), SavedBoard().Replace(":D", ""));
        Assert.Equal(["P merges into P3", "P is found"], Received);
    }

    [Theory]
    [InlineData(0.3)]
    [InlineData(0.8)]
    [InlineData(1.2)]
    [InlineData(1.6)]
    [InlineData(2)]
    public void Early_drag_during_a_merge_moves_the_tile_that_was_under_the_pointer(double time)
    {
        // The merge makes B1 fall but not B3, makes both A1 and B2 fall, and leaves C3 and A2 in
        // place. The expected board comes from the same move made after the merge.
        foreach (var (word, onto) in ((string, string)[])[("B1", "B3"), ("A1", "B2"), ("C3", "A2")])
        {
            LoadBoard(Rows, hidden: "P:D D1 D2");
            Drop("P3", onto: "C1");
            Drop(word, onto);
            var expected = VisibleBoard();

            LoadBoard(Rows, hidden: "P:D D1 D2");
            Run(1);
            Drag("P3", onto: "C1");
            Run(time);
            Drag(word, onto);
            WaitForAnimations();
            WaitForAnimations();
            Assert.Equal($"{word} {expected}", $"{word} {VisibleBoard()}");
        }
    }

    [Fact]
    public void Picture_category_without_an_icon_is_removed_and_logs_an_error()
    {
        LoadBoard(Rows, hidden: "D1 D2 D3");

        Drop("P3", onto: "C1");

        Assert.Equal("D3 D2 D1 / A1 B2 C3 / B1 C2 A3 / A2 B3 C1", VisibleBoard());
        Assert.True(GameManager.AcceptInput);
        Assert.Contains("Missing Substitute", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void Tiles_do_not_fall_while_a_popup_is_open()
    {
        LoadBoard(Rows, hidden: "P:D D1 D2");
        var popup = PopUpsManager.ShowPopUp(PopUpType.Gift)!.Object;
        // An inactive popup lets the drag reach the board.
        popup.Active = false;

        Drag("P3", onto: "C1");
        popup.Active = true;
        Run(5);
        // Slots are counted from the bottom right, so B1 is still in slot 8. After falling it
        // would be in slot 5.
        Assert.Equal((8, 9), (Tile("B1").GridIndex, Tile("C3").GridIndex));

        // The popup can be closed although the board is blocked.
        Tap(popup.Box.CanvasPosition);
        WaitForAnimations();
        Assert.Equal("D2 D1 C3 / A1 B2 A3 / B1 C2 P / A2 B3 C1", VisibleBoard());
    }

    [Fact]
    public void Leaving_the_level_cancels_the_merge_animation_of_a_picture_category()
    {
        Record<PictureCategoryFoundEvent>(_ => "merged");
        Record<CategoryRevealedEvent>(_ => "found");
        LoadBoard(Rows, hidden: "P:D D1 D2");
        Drag("P3", onto: "C1");
        // Waits for the first frame in which P1 has left its slot, so that the merge is
        // interrupted while it runs.
        while (Tile("P1").Box.Position == Tile("P1").GridPosition)
        {
            Run();
        }

        EventManager.Instance.Notify(new HomeButtonClickedEvent());
        Run(5);

        Assert.Empty(Received);
        Assert.True(GameManager.AcceptInput);
    }
}
