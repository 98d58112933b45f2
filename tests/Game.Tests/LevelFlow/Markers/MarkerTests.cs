/*
 * Checks how markers of a color level are selected, how they paint words and what happens once a
 * marker has painted as many words as a row holds. A right category moves to one row and completes
 * its marker, while wrong words are refused and lose their paint. The tests act through the
 * helpers of the base class and look at the saved board, the visible board, the paint and the
 * recorded moves. The saved board changes at once but the visible one only after its animation, so
 * many checks come after `Settle`.
 */
namespace Lexora.Game.Tests.LevelFlow.Markers;

public sealed class MarkerTests : ColorLevelTest
{
    private const string Rows = "A1 B1 C1 / A2 B2 C2 / B3 A3 C3";

    [Fact]
    public void Color_level_has_one_color_marker_per_row()
    {
        LoadColorBoard(Rows);

        // Six markers exist in the scene, and only as many as the board has rows are active.
        Assert.Equal(
            [true, true, true, false, false, false],
            Stage.FindAll<Marker>(includeInactive: true).Select(static marker => marker.Object.IsActiveInScene)
        );
    }

    [Fact]
    public void Press_between_two_color_markers_selects_the_nearer_one()
    {
        LoadColorBoard(Rows);
        var first = Markers.markers[0].Box.CanvasPosition;
        var second = Markers.markers[1].Box.CanvasPosition;

        // 0.6 of the way lies past the middle and so nearer to the second marker, 0.4 nearer to
        // the first.
        Tap(Vector2.Lerp(first, second, 0.6f));
        Assert.Equal(2, Chosen);
        Tap(Vector2.Lerp(first, second, 0.4f));
        Assert.Equal(1, Chosen);
    }

    [Fact]
    public void Completely_painted_category_is_moved_to_one_row_and_the_next_color_marker_is_selected()
    {
        LoadColorBoard(Rows);
        Assert.Equal(1, Chosen);

        Paint(2, "A1 A2 A3");
        Assert.False(MarkersManager.Interactable);
        // The result is saved before the animation ends. A2 has changed places with B1, and A3
        // with C1.
        Assert.Equal("A1 A2 A3 / B1 B2 C2 / B3 C1 C3", SavedBoard());
        Settle();

        Assert.Equal(SavedBoard(), VisibleBoard());
        Assert.Equal(["A"], CategoryManager.Instance.FoundCategories);
        Assert.True(Markers.markers[1].IsCompleted);
        Assert.Equal(1, Chosen);
        Assert.True(Markers.markers[0].CanPaint);
        Assert.Equal(["move", "move", "move"], Received);
    }

    [Fact]
    public void Wrongly_painted_words_lose_their_paint_unless_a_hint_painted_them()
    {
        LoadColorBoard(Rows);
        // B1 is painted as a hint would do it, which isn't a move. The two clicks below fill the
        // marker with three different categories.
        Tile("B1").ShowHintColorLevel(Markers.markers[0], isHinted: true);
        Paint(1, "A1 C1");
        Run(0.5);
        Assert.Equal(
            (true, false, true),
            (Tile("A1").IsShowingRefusal, Tile("B1").IsShowingRefusal, Tile("B1").IsPainted())
        );
        Settle();

        Assert.Equal("1: B1", Painted());
        Assert.False(Tile("A1").IsPainted());
        Assert.True(Markers.markers[0].CanPaint);
        // The refused row counts as one reset, however many words lose their paint.
        Assert.Equal(1, SaveManager.GetColorLevelResetsCount(GameType.MainGame));
        Assert.Equal(["move", "move"], Received);
    }

    [Fact]
    public void Words_of_different_categories_painted_with_one_marker_by_hints_lose_their_paint()
    {
        LoadColorBoard(Rows);
        foreach (var word in (string[])["A1", "B1", "C1"])
        {
            // If hints alone have painted a wrong row, the words must not keep their paint, or the
            // marker would stay full and unusable.
            Tile(word).ShowHintColorLevel(Markers.markers[0], isHinted: true);
        }

        Settle();
        Assert.Equal("", Painted());
        Assert.True(Markers.markers[0].CanPaint);
        Assert.Empty(Received);
    }

    [Fact]
    public void Painted_word_can_get_another_color_or_lose_its_paint()
    {
        LoadColorBoard(Rows);
        Paint(1, "A1 B1");
        Paint(2, "B1");
        Assert.Equal("1: A1, 2: B1", Painted());

        Paint(2, "B1");
        Assert.Equal("1: A1", Painted());
        // A1, B1, B1 in another color and B1 without paint are four moves; selecting a marker is
        // none.
        Assert.Equal(4, SaveManager.GetSwipesMade(GameType.MainGame));
    }

    /// <summary>
    /// Moving A3 to the first row puts B1 next to B2 and B3, which completes B without painting. In
    /// the first case marker 4 is unused and B gets it. In the second all other markers have two
    /// words, but one of marker 3 is B1 itself, so B gets marker 3 and C1 loses its paint.
    /// </summary>
    [Theory]
    [InlineData("unused marker", "2: D1, 3: B1 C1", "1: A1 A2 A3, 2: D1, 3: C1, 4: B3 B2 B1", "3: C2 C3")]
    [InlineData(
        "marker with the fewest words",
        "2: D1 D2, 3: B1 C1, 4: C2 C3",
        "1: A1 A2 A3, 2: D1 D2, 3: B3 B2 B1, 4: C2 C3",
        "4: C1"
    )]
    public void Category_completed_without_painting_gets_the_color_of_the_least_used_marker(
        string marker,
        string before,
        string after,
        string last
    )
    {
        LoadColorBoard("A1 A2 B1 / B2 B3 A3 / C1 D1 C2 / D2 C3 D3");
        foreach (var words in before.Split(", "))
        {
            Paint(words[0] - '0', words[3..]);
        }

        Paint(1, "A1 A2 A3");
        Settle();

        Assert.Equal(["A", "B"], CategoryManager.Instance.FoundCategories.Order());
        Assert.Equal($"{marker}: {after}", $"{marker}: {Painted()}");
        // Finishing C also brings the D words together, so one more marker completes the last two
        // categories.
        Paint(last[0] - '0', last[3..]);
        Settle();
        Assert.Equal(4, CategoryManager.Instance.TotalCompletedCategories);
    }

    [Fact]
    public void Restored_color_level_keeps_its_painted_words_and_completed_color_markers()
    {
        LoadColorBoard(Rows);
        Paint(2, "A1 A2 A3");
        Settle();
        Paint(3, "B1 C1");

        // The board is loaded from its saved text, with the words where the first part of the test
        // has moved them.
        LoadColorBoard(SavedBoard(), isResumed: true);
        Settle();

        Assert.Equal("2: A1 A2 A3, 3: B1 C1", Painted());
        Assert.True(Markers.markers[1].IsCompleted);
        Assert.Equal(3, Board.BoardModel!.GetPaintColor(Tile("C1").GridIndex));
        Assert.Equal(1, Chosen);
        Assert.True(MarkersManager.Interactable);
    }

    [Fact]
    public void Restored_color_level_looks_the_same_as_before()
    {
        // Hides the constant of the class, because this test needs a board with hidden words.
        const string Rows = "P:Q A1 B1 / A2 B2 Q2 / Q3 B3 A3";
        const string Hidden = "P1* P2* P3*";
        LoadColorBoard(Rows, isResumed: true, hidden: Hidden);
        Paint(3, "P A2");
        Choose(1);
        // Both pictures are taken after two seconds, so that no running animation makes them
        // differ.
        Run(2);
        using var left = Photograph();

        LoadColorBoard(Rows, isResumed: true, hidden: Hidden);
        Run(2);
        using var resumed = Photograph();

        Assert.Equal("3: P A2", Painted());
        foreach (var word in (string[])["P", "A2", "A1"])
        {
            var rect = Tile(word).Box.CanvasRect;
            // Compares every third pixel on the diagonal from the top left corner of a word. P and
            // A2 are painted, A1 isn't.
            for (var (x, y) = (rect.Left, rect.Top); x < rect.Right && y < rect.Bottom; x += 3, y += 3)
            {
                Assert.Equal($"{word} {left.GetPixel((int)x, (int)y)}", $"{word} {resumed.GetPixel((int)x, (int)y)}");
            }
        }
    }

    [Fact]
    public void Category_completed_right_after_a_color_level_is_restored_gets_an_unused_color()
    {
        // `LoadColorBoard` isn't used here, because it would begin play at once. The words must be
        // painted before play begins, while row C is already complete on loading.
        LoadBoard("A1 A2 B1 / B2 B3 A3 / C1 C2 C3", isResumed: true, levelType: LevelType.Color);
        Run(0.1);
        Paint(1, "A1 A2 A3");
        Run(1.5);
        BeginPlay(isResumed: true);
        Settle();

        var colors = SaveManager.Instance.GetCategoryColorStates(GameType.MainGame);
        // Completing A also completes B, so three categories get their colors at nearly the same
        // time and must not share one.
        Assert.Equal(3, colors.Select(static state => state.index).Distinct().Count());
        Assert.Equal(["A", "B", "C"], colors.Select(static state => state.category).Order());
    }

    [Fact]
    public void Wrongly_painted_words_show_a_refusal_sign_before_they_lose_their_paint()
    {
        LoadColorBoard(Rows);
        Paint(1, "A1 B1 C1");
        Run(0.5);
        AssertRefused();

        // The refusal sign must stay long enough to be noticed.
        Run(0.7);
        AssertRefused();
        // The sign is still there after 1.2 seconds and must be gone after 1.9.
        Run(0.7);
        Assert.Equal("", Painted());

        static void AssertRefused() =>
            Assert.All((string[])["A1", "B1", "C1"], static word =>
                Assert.Equal((true, false), (Tile(word).IsShowingRefusal, Tile(word).IsPainted()))
            );
    }

    /// <summary>
    /// The caller owns the picture and must dispose it.
    /// </summary>
    private SKBitmap Photograph()
    {
        var picture = new SKBitmap(1080, 1920);
        // Requests a new drawing, so that the picture doesn't depend on whether anything has
        // changed since the last one.
        Stage.NeedsDrawing = true;
        Draw(picture);
        return picture;
    }

    [Fact]
    public void Leaving_a_color_level_during_an_animation_resets_its_tiles_and_markers()
    {
        LoadColorBoard(Rows);
        Paint(1, "A1 A2 A3");
        // Leaves the level in the middle of the move to one row.
        Run(0.7);
        LoadColorBoard(Rows);
        // Waits long enough for leftovers of the abandoned animation to show up on the new board.
        Run(5);

        Assert.Equal(Rows, VisibleBoard());
        Assert.Equal("", Painted());
        Assert.False(Markers.IsCompletingPaint);
        Assert.True(Markers.markers.TrueForAll(static marker => marker.CanPaint));
    }
}
