/*
 * Checks that a label's box takes the measured width of its text and moves its neighbour along the
 * row. The constructor puts the label and the neighbour into a row on the stage. Each test then
 * changes the label, lets the stage run and compares the boxes with the measured text.
 */
namespace Lexora.Kit.Tests;

public sealed class TextWidthTests : StageTest
{
    private static readonly TextStyle Style = new() { Size = 78.1f };
    private readonly Label label = new("", Style);
    private readonly SceneObject next = new("Next") { Box.Square(50) };

    public TextWidthTests() =>
        Stage.Root.Add(
            new("Row")
            {
                Box.Sized(1000, 200),
                new Stack { Align = 0 },
                new SceneObject("Text") { Box.Sized(10, 200), label, new VexTextCustomPreferredWidth() },
                next,
            }
        );

    [Fact]
    public void Label_is_exactly_as_wide_as_its_text()
    {
        foreach (
            var text in (string[])["OK", "a b", "No advert now", "one, two", "ÄÖÜ 100 %", "of now نص", "🎻 violin"]
        )
        {
            label.Text = text;
            Run();
            Assert.Equal(TextLayout.Measure(text, Style), label.TextSize);
            Assert.Equal(label.TextSize.Width, label.Box.Width);
        }
    }

    [Fact]
    public void Label_with_long_text_grows_only_to_its_maximum_width()
    {
        label.Text = "A text that is much too long to stand on a single line of this box";
        Run();
        Assert.Equal(600, label.Box.Width);
        Assert.InRange(label.TextSize.Width, 400, 600);
        // The neighbour is 50 wide and positioned by its centre, so 600 + 25 = 625 means that it
        // directly follows the label.
        Assert.Equal(625, next.Box.Position.X, 1);

        label.Style = Style with { Size = 10 };
        Run();
        Assert.InRange(next.Box.Position.X, 200, 500);
    }

    [Fact]
    public void Changed_text_is_laid_out_within_a_single_frame()
    {
        // Gets the first layout out of the way, so that the next frame has just the new text to
        // deal with.
        Stage.RunFrame(static _ => { });
        label.Text = "OK";
        Stage.RunFrame(_ => Assert.Equal(label.TextSize.Width, label.Box.Width));
        Assert.Null(Stage.UntilNextFrame());
    }
}
