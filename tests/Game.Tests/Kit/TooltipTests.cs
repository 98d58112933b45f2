/*
 * Tests a tooltip bubble that is attached to a target box and closed by a button. The constructor
 * builds one scene for each test, because xUnit creates a new instance of the class per test.
 * Opening and closing are observed through the visible texts, and placement through canvas
 * rectangles, whose Y values grow downward.
 */
namespace Lexora.Game.Tests.Kit;

public sealed class TooltipTests : IDisposable
{
    private readonly SceneObject thing = new("Thing") { Box.At(940, 1000, 100, 100) };
    private readonly SceneObject close = Button.Build(Box.Square(150), "Close", null);
    private readonly TooltipController tooltip;
    private readonly TestFiles files = new();
    private readonly TestGame game;

    public TooltipTests()
    {
        // The controller takes the target and its close button before the game starts, and the
        // same two objects are then placed on the canvas below.
        tooltip = new() { Target = thing.Box, closeButtons = [close.Get<Button>()!] };
        var bubble = Bubble.Build(
            Box.Sized(600, 120),
            Palette.Ink,
            new SceneObject("Text") { new Label("Come back tomorrow", TextStyles.Row) }
        );
        game = new(
            new("Tips")
            {
                new AudioService(),
                new HapticsManager(),
                new SceneObject("Canvas") { Box.Canvas(), thing, close, TooltipController.Build(bubble, tooltip) },
            }
        );
    }

    [Fact]
    public void Tooltip_opens_when_toggled_and_closes_with_its_close_button()
    {
        Assert.Equal(["Close"], game.Texts);
        tooltip.Toggle();
        game.Wait(0.3);
        Assert.Contains("Come back tomorrow", game.Texts);

        game.Tap("Close");
        game.Wait(0.3);
        Assert.False(tooltip.IsVisible);
        Assert.Equal(["Close"], game.Texts);

        // An instant opening shows the text without waiting for the animation, even after an
        // animated close.
        tooltip.SetVisible(true, instant: true);
        Assert.Contains("Come back tomorrow", game.Texts);
    }

    [Fact]
    public void Tooltip_stays_on_the_screen_and_points_at_its_target()
    {
        tooltip.SetVisible(true, instant: true);
        var bubble = tooltip.Box.CanvasRect;
        // Centered on the target at X = 990, the 600 units wide bubble would reach 1290, so it is
        // shifted left to end at 1048. Its bottom is 36 above the target's top at 1000.
        Assert.Equal((448, 1048, 964), (bubble.Left, bubble.Right, bubble.Bottom));
        // The pointer stays near the target's center, 940 + 100 / 2 = 990, although the bubble
        // itself was shifted.
        Assert.Equal(990, tooltip.Object.Find("Pointer")!.Box.CanvasPosition.X, 60f);

        // A positive Y moves the target up, to a top of 50 and a bottom of 150. No room is left
        // above it, so the bubble flips below, at 150 + 36 = 186.
        thing.Box.Position += new Vector2(0, 950);
        tooltip.SetVisible(true, instant: true);
        Assert.Equal(186, tooltip.Box.CanvasRect.Top);
    }

    public void Dispose()
    {
        // The game is closed before the files, in reverse order of their creation.
        game.Dispose();
        files.Dispose();
    }
}
