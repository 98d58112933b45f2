namespace Lexora.Game.Tests.Board;

public sealed class SwapTests : BoardTest
{
    [Fact]
    public void A_dropped_tile_changes_places_with_the_one_below_it_and_that_is_saved()
    {
        Lay("A1 B1 / B2 A2");

        Drop("A1", onto: "A2");

        Assert.Equal("A2 B1 / B2 A1", Seen());
        Assert.Equal("A2 B1 / B2 A1", Saved());
        Assert.Equal(1, SaveManager.GetSwipesMade(GameType.MainGame));
    }

    [Theory]
    [InlineData("B1", "A1")] // onto a found row
    [InlineData("B1", "C1")] // a single tile onto a glued one
    [InlineData("C1", "A1")] // a group onto a found row
    [InlineData("C2", "B1")] // a group beyond the edge
    public void What_the_rules_refuse_goes_home_and_costs_nothing(string word, string onto)
    {
        const string Rows = "B1 C1 C2 / D3 B2 D1 / B3 D2 C3 / A1 A2 A3";
        Lay(Rows, glued: "C1 C2", isResumed: true);
        BeginPlay(isResumed: true);
        Hear<MoveMadeEvent>(_ => "paid");
        Run(2);

        Drop(word, onto);

        Assert.Empty(Told);
        Assert.Equal(Rows, Seen());
        Assert.Equal(Rows, Saved());
    }

    [Theory]
    [InlineData("C1", "B1", "D1 D2 / B1 B2 / C1 C2 / A1 A2")]
    [InlineData("C2", "A2", "D1 D2 / A1 A2 / B1 B2 / C1 C2")]
    public void Glued_tiles_move_together(string word, string onto, string expected)
    {
        Lay("D1 D2 / C1 C2 / B1 B2 / A1 A2", glued: "C1 C2");

        Drop(word, onto);

        Assert.Equal(expected, Seen());
    }

    [Fact]
    public void A_group_may_move_onto_places_of_its_own()
    {
        Lay("A1 B1 C1 D1", glued: "A1 B1");

        Drop("A1", onto: "B1");

        Assert.Equal("C1 A1 B1 D1", Seen());
    }

    [Theory]
    [InlineData(0.4f, "B1")]
    [InlineData(0.6f, "C1")]
    [InlineData(-0.97f, null)]
    public void A_carried_tile_goes_to_the_one_that_it_covers_most(float way, string? expected)
    {
        Lay("A1 B1 C1 / A2 B2 C2");
        Run(2);
        var (from, to) = (Tile("B1").Box.Position, Tile("C1").Box.Position);
        Tile("A1").Box.Position = Vector2.Lerp(from, to, way);

        Assert.Equal(expected, Board.FindWordUnderDraggedPosition(Tile("A1"))?.WordText);
    }
}
