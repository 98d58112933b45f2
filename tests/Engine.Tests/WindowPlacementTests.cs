/*
 * Checks how a saved window placement is read, judged against a screen and enlarged, and which
 * size a new window gets. The saved text holds five fields, and `ToString` has to give back the
 * text that `Parse` accepted.
 */
namespace Lexora.Engine.Tests;

public sealed class WindowPlacementTests
{
    /// <summary>
    /// Covers x from 1920 to 3200 and y from 30 to 1024, so a window at 2000, 40 of 540 by 960 ends
    /// at 2540, 1000 and fits.
    /// </summary>
    private static readonly SKRectI Screen = SKRectI.Create(1920, 30, 1280, 994);

    [Theory]
    [InlineData("2000 40 540 960 0", true)]
    [InlineData("1700 40 540 960 1", true)]
    [InlineData("1600 40 540 960 0", false)]
    [InlineData("2000 10 540 960 0", false)]
    [InlineData("2000 40 1080 1920 0", false)]
    [InlineData("2147483647 40 540 960 0", false)]
    public void Saved_window_placement_is_used_only_if_the_window_would_fit_and_be_reachable(string saved, bool isOn)
    {
        var placement = WindowPlacement.Parse(saved)!.Value;
        Assert.Equal(isOn, placement.IsOn(Screen));
        Assert.Equal(saved, placement.ToString());
    }

    [Theory]
    [InlineData("2000 40 270 480 0", 360, 640)]
    [InlineData("2000 40 1280 400 0", 1280, 640)]
    [InlineData("2000 40 540 960 0", 540, 960)]
    public void Saved_window_is_enlarged_to_the_minimum_size(string saved, int width, int height)
    {
        var placement = WindowPlacement.Parse(saved)!.Value.EnlargedTo(360, 640);
        Assert.Equal(new(2000, 40, width, height), placement);
    }

    /// <summary>
    /// On 1920 by 1040 the height is 936, nine tenths of 1040. The last row gets the minimum of 360
    /// by 640.
    /// </summary>
    [Theory]
    [InlineData(1920, 1040, 1, 526, 936)]
    [InlineData(1920, 1040, 1.5f, 1664, 936)]
    [InlineData(1366, 728, 1, 1164, 655)]
    [InlineData(1280, 800, 1, 1152, 720)]
    [InlineData(768, 1366, 1, 691, 1229)]
    [InlineData(360, 740, 1, 360, 640)]
    public void New_window_is_upright_or_wide_on_low_screens(
        int screenWidth,
        int screenHeight,
        float contentScale,
        int width,
        int height
    ) => Assert.Equal((width, height), WindowPlacement.GetDefaultSize(screenWidth, screenHeight, contentScale));

    /// <summary>
    /// Covers empty text, missing fields, a zero width and a width that isn't a number.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("1 2 3")]
    [InlineData("10 10 0 960 0")]
    [InlineData("10 10 wide 960 0")]
    public void Invalid_saved_window_placement_is_ignored(string saved) => Assert.Null(WindowPlacement.Parse(saved));
}
