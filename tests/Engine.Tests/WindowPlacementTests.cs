namespace Lexora.Engine.Tests;

public sealed class WindowPlaceTests
{
    private static readonly SKRectI Screen = SKRectI.Create(1920, 30, 1280, 994);

    [Theory]
    [InlineData("2000 40 540 960 0", true)]
    [InlineData("1700 40 540 960 1", true)]
    [InlineData("1600 40 540 960 0", false)]
    [InlineData("2000 10 540 960 0", false)]
    [InlineData("2000 40 1080 1920 0", false)]
    [InlineData("2147483647 40 540 960 0", false)]
    public void A_window_returns_to_where_the_player_can_reach_it(string kept, bool isOn)
    {
        var place = WindowPlacement.Parse(kept)!.Value;
        Assert.Equal(isOn, place.IsOn(Screen));
        Assert.Equal(kept, place.ToString());
    }

    [Theory]
    [InlineData("")]
    [InlineData("1 2 3")]
    [InlineData("10 10 0 960 0")]
    [InlineData("10 10 wide 960 0")]
    public void What_is_no_place_is_forgotten(string kept) => Assert.Null(WindowPlacement.Parse(kept));
}
