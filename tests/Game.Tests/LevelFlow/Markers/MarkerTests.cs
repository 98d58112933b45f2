namespace Lexora.Game.Tests.LevelFlow.Markers;

public sealed class MarkerTests : ColorLevelTest
{
    private const string Rows = "A1 B1 C1 / A2 B2 C2 / B3 A3 C3";

    [Fact]
    public void There_is_a_marker_for_each_row()
    {
        LayColours(Rows);

        Assert.Equal(
            [true, true, true, false, false, false],
            Stage.FindAll<Marker>(includeInactive: true).Select(static marker => marker.Object.IsActiveInScene)
        );
    }

    [Fact]
    public void A_press_beside_a_marker_is_meant_for_it()
    {
        LayColours(Rows);
        var (first, second) = (Markers.markers[0].Box.CanvasPosition, Markers.markers[1].Box.CanvasPosition);

        Tap(Vector2.Lerp(first, second, 0.6f));
        Assert.Equal(2, Chosen);
        Tap(Vector2.Lerp(first, second, 0.4f));
        Assert.Equal(1, Chosen);
    }

    [Fact]
    public void Words_of_one_category_are_gathered_and_the_next_marker_is_chosen()
    {
        LayColours(Rows);
        Assert.Equal(1, Chosen);

        Paint(2, "A1 A2 A3");
        Assert.False(MarkersManager.Interactable);
        Assert.Equal("A1 A2 A3 / B1 B2 C2 / B3 C1 C3", Saved());
        Settle();

        Assert.Equal(Saved(), Seen());
        Assert.Equal(["A"], CategoryManager.Instance.FoundCategories);
        Assert.True(Markers.markers[1].IsCompleted);
        Assert.Equal(1, Chosen);
        Assert.True(Markers.markers[0].CanPaint);
        Assert.Equal(["move", "move", "move"], Told);
    }

    [Fact]
    public void Words_that_do_not_belong_together_lose_their_paint_but_for_those_of_hints()
    {
        LayColours(Rows);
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
        Assert.Equal(1, SaveManager.GetColorLevelResetsCount(GameType.MainGame));
        Assert.Equal(["move", "move"], Told);
    }

    [Fact]
    public void A_row_that_hints_have_painted_wrongly_does_not_stay_full()
    {
        LayColours(Rows);
        foreach (var word in (string[])["A1", "B1", "C1"])
        {
            Tile(word).ShowHintColorLevel(Markers.markers[0], isHinted: true);
        }

        Settle();
        Assert.Equal("", Painted());
        Assert.True(Markers.markers[0].CanPaint);
        Assert.Empty(Told);
    }

    [Fact]
    public void A_word_has_one_marker_and_gives_its_paint_back()
    {
        LayColours(Rows);
        Paint(1, "A1 B1");
        Paint(2, "B1");
        Assert.Equal("1: A1, 2: B1", Painted());

        Paint(2, "B1");
        Assert.Equal("1: A1", Painted());
        Assert.Equal(4, SaveManager.GetSwipesMade(GameType.MainGame));
    }

    [Theory]
    [InlineData("an unused marker", "2: D1, 3: B1 C1", "1: A1 A2 A3, 2: D1, 3: C1, 4: B3 B2 B1", "3: C2 C3")]
    [InlineData(
        "the one that has painted least",
        "2: D1 D2, 3: B1 C1, 4: C2 C3",
        "1: A1 A2 A3, 2: D1 D2, 3: B3 B2 B1, 4: C2 C3",
        "4: C1"
    )]
    public void A_row_that_a_gather_completes_on_its_way_takes(string marker, string before, string after, string last)
    {
        LayColours("A1 A2 B1 / B2 B3 A3 / C1 D1 C2 / D2 C3 D3");
        foreach (var words in before.Split(", "))
        {
            Paint(words[0] - '0', words[3..]);
        }

        Paint(1, "A1 A2 A3");
        Settle();

        Assert.Equal(["A", "B"], CategoryManager.Instance.FoundCategories.Order());
        Assert.Equal($"{marker}: {after}", $"{marker}: {Painted()}");
        Paint(last[0] - '0', last[3..]);
        Settle();
        Assert.Equal(4, CategoryManager.Instance.TotalCompletedCategories);
    }

    [Fact]
    public void A_resumed_level_has_its_paint_and_markers_again()
    {
        LayColours(Rows);
        Paint(2, "A1 A2 A3");
        Settle();
        Paint(3, "B1 C1");

        LayColours(Saved(), isResumed: true);
        Settle();

        Assert.Equal("2: A1 A2 A3, 3: B1 C1", Painted());
        Assert.True(Markers.markers[1].IsCompleted);
        Assert.Equal(3, Board.BoardModel!.GetPaintColor(Tile("C1").GridIndex));
        Assert.Equal(1, Chosen);
        Assert.True(MarkersManager.Interactable);
    }

    [Fact]
    public void A_resumed_level_looks_as_it_was_left()
    {
        const string Rows = "P:Q A1 B1 / A2 B2 Q2 / Q3 B3 A3";
        const string Hidden = "P1* P2* P3*";
        LayColours(Rows, isResumed: true, hidden: Hidden);
        Paint(3, "P A2");
        Choose(1);
        Run(2);
        using var left = Photograph();

        LayColours(Rows, isResumed: true, hidden: Hidden);
        Run(2);
        using var resumed = Photograph();

        Assert.Equal("3: P A2", Painted());
        foreach (var word in (string[])["P", "A2", "A1"])
        {
            var place = Tile(word).Box.CanvasRect;
            for (var (x, y) = (place.Left, place.Top); x < place.Right && y < place.Bottom; x += 3, y += 3)
            {
                Assert.Equal($"{word} {left.GetPixel((int)x, (int)y)}", $"{word} {resumed.GetPixel((int)x, (int)y)}");
            }
        }
    }

    [Fact]
    public void A_row_found_right_after_coming_back_has_a_colour_of_its_own()
    {
        Lay("A1 A2 B1 / B2 B3 A3 / C1 C2 C3", isResumed: true, levelType: LevelType.Color);
        Run(0.1);
        Paint(1, "A1 A2 A3");
        Run(1.5);
        BeginPlay(isResumed: true);
        Settle();

        var colors = SaveManager.Instance.GetCategoryColorStates(GameType.MainGame);
        Assert.Equal(3, colors.Select(static state => state.index).Distinct().Count());
        Assert.Equal(["A", "B", "C"], colors.Select(static state => state.category).Order());
    }

    [Fact]
    public void Words_that_do_not_belong_together_shake_while_their_paint_goes_unseen()
    {
        LayColours(Rows);
        Paint(1, "A1 B1 C1");
        Run(0.5);
        AssertRefused();

        // Nobody sees a sign that is gone at once.
        Run(0.7);
        AssertRefused();
        Run(0.7);
        Assert.Equal("", Painted());

        static void AssertRefused() =>
            Assert.All((string[])["A1", "B1", "C1"], static word =>
                Assert.Equal((true, false), (Tile(word).IsShowingRefusal, Tile(word).IsPainted()))
            );
    }

    private SKBitmap Photograph()
    {
        var picture = new SKBitmap(1080, 1920);
        Stage.NeedsDrawing = true;
        Draw(picture);
        return picture;
    }

    [Fact]
    public void Leaving_a_level_ends_its_gather_and_the_next_begins_with_clean_markers()
    {
        LayColours(Rows);
        Paint(1, "A1 A2 A3");
        Run(0.7);
        LayColours(Rows);
        Run(5);

        Assert.Equal(Rows, Seen());
        Assert.Equal("", Painted());
        Assert.False(Markers.IsCompletingPaint);
        Assert.True(Markers.markers.TrueForAll(static marker => marker.CanPaint));
    }
}
