/*
 * Tests the selector behind steppers: its limits, wrapping around, repeating while held, and lists
 * with one option. Taps go through the simulated pointer at a button's centre, so they also depend
 * on the button being laid out by an earlier Run.
 */
namespace Lexora.Kit.Tests;

public sealed class StepperTests : StageTest
{
    [Theory]
    [InlineData(5, false, 5, "+", 5)]
    [InlineData(5, false, 0, "-", 0)]
    [InlineData(5, false, 3, "+-+", 4)]
    [InlineData(5, true, 5, "+", 0)]
    [InlineData(5, true, 0, "-", 5)]
    [InlineData(0, false, 0, "--", -2)]
    public void Selector_stops_at_its_limits_or_wraps_around(int max, bool isRound, int start, string steps, int end)
    {
        // The maximum itself can be reached. With a maximum of 5, "+" at 5 stays at 5, or goes to
        // 0 if the selector loops, and "-" at 0 then leads to 5. A maximum of 0 without looping
        // sets no limits, so "--" from 0 ends at -2.
        var selector = new VexSelector
        {
            _Max = max,
            Loop = isRound,
            LeftButton = Arrow(-200),
            RightButton = Arrow(200),
        };
        selector.SetIndex(start);
        Stage.Root.Add(new SceneObject("Selector") { selector });
        Run();
        foreach (var step in steps)
        {
            Tap(step == '+' ? selector.RightButton : selector.LeftButton);
        }

        Assert.Equal(end, selector.CurrentIndex);
    }

    [Fact]
    public void Stepper_button_is_disabled_at_its_limit()
    {
        var stepper = Stepper.Build(Box.Sized(320, 72), 1, 3, 1, value => Received.Add($"{value}"));
        Stage.Root.Add(stepper);
        Run();
        var left = stepper.FindAll<Button>().First();
        var right = stepper.FindAll<Button>().Last();
        // The value starts at its minimum of 1, so only the right button works. Two taps reach 3
        // and swap the states; the callback hears 2 and 3 but not the initial value.
        Assert.Equal((false, true), (left.Interactable, right.Interactable));
        Tap(right);
        Tap(right);
        Assert.Equal((true, false), (left.Interactable, right.Interactable));
        Assert.Equal(["2", "3"], Received);
        Assert.Equal("3", stepper.Find("Value")!.Find<Label>()!.Text);
    }

    [Fact]
    public void Holding_a_stepper_button_changes_its_value_faster_and_faster_until_released()
    {
        var stepper = Stepper.Build(Box.Sized(320, 72), 1, 2000, 1, null);
        Stage.Root.Add(stepper);
        Run();
        var selector = stepper.Get<VexSelector>()!;
        var rect = stepper.FindAll<Button>().Last().Box.CanvasRect;
        Stage.Pointer.Press(new(rect.MidX, rect.MidY));
        Run(2);
        // At most 40 after 2 s but at least 500 after 12 s proves the acceleration: a steady rate
        // would reach only about 240.
        Assert.InRange(selector.CurrentIndex, 15, 40);
        Run(10);
        Stage.Pointer.Release(new(rect.MidX, rect.MidY));
        Run();
        var reached = selector.CurrentIndex;
        Run(1);
        Assert.InRange(reached, 500, 2000);
        Assert.Equal(reached, selector.CurrentIndex);
    }

    [Fact]
    public void Stepper_with_a_single_option_ignores_clicks()
    {
        var stepper = Stepper.Build(Box.Sized(320, 72), ["only"], 0, null);
        Stage.Root.Add(stepper);
        Run();
        // Calls the click handler directly, so the value has to hold even when no pointer check
        // comes first.
        Array.ForEach([.. stepper.FindAll<Button>()], static button => button.OnButtonClick());
        Assert.Equal(
            (0, "only"),
            (stepper.Get<VexSelector>()!.CurrentIndex, stepper.Find("Value")!.Find<Label>()!.Text)
        );
    }

    private OrreryButton Arrow(float x)
    {
        var button = new OrreryButton();
        Stage.Root.Add(new SceneObject("Arrow") { Box.Sized(100, 100, x: x), button });
        return button;
    }

    private void Tap(OrreryButton button)
    {
        var rect = button.Box.CanvasRect;
        Stage.Pointer.Press(new(rect.MidX, rect.MidY));
        Stage.Pointer.Release(new(rect.MidX, rect.MidY));
        Run();
    }
}
