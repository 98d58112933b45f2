using static Vex.UI.VexSliderProgressBar;

namespace Lexora.Toolbox.Tests;

public sealed class ProgressBarTests : StageTest
{
    private readonly Slider fill = new();
    private readonly Label text = new();

    [Theory]
    [InlineData(3, 10, true, 0.3f, "3 / 10")]
    [InlineData(12, 10, true, 1, "10 / 10")]
    [InlineData(12, 10, false, 1, "12 / 10")]
    [InlineData(0, 10, true, 0, "0 / 10")]
    [InlineData(5, 0, false, 0, "5 / 0")]
    public void Progress_bar_shows_its_progress_as_a_bar_and_as_text(
        int current,
        int total,
        bool isClamped,
        float part,
        string read
    )
    {
        var bar = Add(
            new()
            {
                ProgressBar = fill,
                ProgressionTexts = [text],
                ClampCurrentProgress = isClamped,
            }
        );
        bar.SetProgress(current, total);
        Assert.Equal((part, read), (bar.CurrentFill, text.Text));
    }

    [Theory]
    [InlineData(BarTweenType.Time, 2, 2)]
    [InlineData(BarTweenType.Speed, 0.5f, 1)]
    [InlineData(BarTweenType.Speed, 0, 0)]
    public void Progress_bar_calls_its_callback_after_animating_to_a_new_value(
        BarTweenType type,
        float pace,
        float seconds
    )
    {
        var bar = Add(
            new()
            {
                ProgressBar = fill,
                ProgressionTexts = [text],
                TweenType = type,
                TimeOrSpeed = pace,
            }
        );
        bar.SetProgress(2, 10);
        bar.SetProgress(7, 10, instant: false, onComplete: () => Received.Add("there"));
        if (seconds > 0)
        {
            Run(seconds / 2);
            Assert.Equal(0.45f, bar.CurrentFill, 0.02f);
            Assert.Empty(Received);
        }

        Run(seconds / 2 + 0.05);
        Assert.Equal((0.7f, "7 / 10"), (bar.CurrentFill, text.Text));

        bar.SetProgress(7, 10, instant: false, onComplete: () => Received.Add("never"));
        bar.SetProgress(
            7,
            10,
            instant: false,
            onComplete: () => Received.Add("still there"),
            forceTriggerComplete: true
        );
        Run(1);
        Assert.Equal(["there", "still there"], Received);
    }

    [Fact]
    public void AddProgress_adds_to_the_last_value_of_the_progress_bar()
    {
        var bar = Add(new() { ProgressBar = fill, ProgressionTexts = [text] });
        bar.SetProgress(0, 5);
        bar.SetProgress(3, 10, instant: false);
        Run(1);
        bar.AddProgress(2, instant: false);
        Run(1);
        Assert.Equal((0.5f, "5 / 10"), (bar.CurrentFill, text.Text));

        bar.SetProgress(5, 20, instant: false);
        Run(1);
        Assert.Equal((0.25f, "5 / 20"), (bar.CurrentFill, text.Text));
        bar.AddProgress(30, instant: true);
        Assert.Equal((1, "20 / 20"), (bar.CurrentFill, text.Text));
    }

    [Fact]
    public void Preview_of_a_progress_bar_always_animates_from_zero()
    {
        var preview = new Slider();
        var bar = Add(new() { PreviewProgressBar = preview });
        bar.SetPreviewProgress(6, 10);
        bar.SetPreviewProgress(4, 10, instant: false);
        Assert.Equal(0, preview.Value);
        Run(1);
        Assert.Equal(0.4f, preview.Value);
    }

    [Theory]
    [InlineData(Slider.End.Left, 100, 0)]
    [InlineData(Slider.End.Right, -100, 0)]
    [InlineData(Slider.End.Bottom, 0, 5)]
    [InlineData(Slider.End.Top, 0, -5)]
    public void Progress_bar_pointer_follows_the_end_of_the_filled_part(Slider.End from, float x, float y)
    {
        var main = new Slider { From = from };
        var linked = new Slider();
        var pointer = Box.Square(30);
        var bar = new VexProgressBar
        {
            MainProgressbar = main,
            LinkedBars = [linked],
            ProgressBarPointers = [pointer],
        };
        Stage.Root.Add(
            new SceneObject("Bar")
            {
                Box.Sized(400, 20),
                main,
                bar,
                new SceneObject("Pointer") { pointer },
            }
        );
        Run();
        bar.SetProgress(5, 20);
        Assert.Equal((new(x, y), 0.25f), (pointer.Position, linked.Value));
    }

    private VexSliderProgressBar Add(VexSliderProgressBar bar)
    {
        Stage.Root.Add(new SceneObject("Bar") { bar, text });
        Run();
        return bar;
    }
}
