/*
 * Checks the rules of toggle groups and the animated toggle switch by tapping them on the stage.
 * Add builds a group of three toggles named a, b and c, whose state changes go to Received. On
 * reads back which of them are active, and Tap sends the pointer events and runs the stage.
 */
namespace Lexora.Kit.Tests;

public sealed class ToggleTests : StageTest
{
    private readonly OrreryToggleGroup group = new();

    [Theory]
    [InlineData("", "a")]
    [InlineData("b", "b")]
    [InlineData("bc", "b")]
    public void Toggle_group_starts_with_exactly_one_active_toggle(string on, string left)
    {
        Add(on);
        Assert.Equal(left, On());
    }

    [Fact]
    public void Switching_on_a_toggle_switches_off_the_others_in_its_group()
    {
        var toggles = Add("a");
        Received.Clear();
        Tap(toggles[1]);
        Tap(toggles[1]);
        Assert.Equal("b", On());
        // The others are told first, even c, which was already off. The second tap adds nothing,
        // since the active toggle can't be switched off here.
        Assert.Equal(["a False", "c False", "b True"], Received);
    }

    [Fact]
    public void Toggle_group_can_be_configured_to_allow_all_its_toggles_to_be_off()
    {
        group.allowSwitchOff = true;
        var toggles = Add("a");
        Tap(toggles[0]);
        Assert.Equal("", On());

        toggles[1].State = true;
        // Drops what the assignment above may have reported, so that Received shows the effect of
        // the next call alone.
        Received.Clear();
        group.SetAllTogglesOff(sendCallback: false);
        Assert.Equal("", On());
        Assert.Empty(Received);
    }

    [Fact]
    public void Toggle_group_rejects_a_toggle_that_is_not_a_member()
    {
        Add("a");
        var stranger = new OrreryToggleButton();
        Stage.Root.Add(new SceneObject("Stranger") { stranger });
        var error = Assert.Throws<ArgumentException>(() => group.NotifyToggleOn(stranger));
        Assert.Equal("Toggle Stranger is not part of ToggleGroup Group", error.Message);
    }

    [Fact]
    public void Toggle_switch_animates_every_change_but_reports_only_clicks()
    {
        var root = ToggleButton.Build(Box.Sized(124, 88), state => Received.Add($"{state}"), isOn: true);
        Stage.Root.Add(root);
        Run();
        var knob = root.Find("Track/Knob")!.Box;
        var on = knob.CanvasPosition.X;
        Run(1);
        // The knob must already be in its final place after the first run: a switch that starts on
        // doesn't slide there.
        Assert.Equal(on, knob.CanvasPosition.X);

        Tap(root.Get<ToggleButton>()!);
        Run(0.3);
        Assert.Equal(on - 56, knob.CanvasPosition.X, 1);
        // Setting the state in code moves the knob back but must not add a second entry to
        // Received.
        root.Get<ToggleButton>()!.IsOn = true;
        Run(0.3);
        Assert.Equal(on, knob.CanvasPosition.X, 1);
        Assert.Equal(["False"], Received);
    }

    private OrreryToggleButton[] Add(string on)
    {
        var root = new SceneObject("Group") { group };
        foreach (var (place, name) in "abc".Index())
        {
            // The boxes are 100 wide and 200 apart, so a tap hits one toggle. The handler is
            // assigned after State, so setting the initial state can't call it.
            root.Add(
                new SceneObject($"{name}")
                {
                    Box.Sized(100, 100, x: 200 * place),
                    new OrreryToggleButton
                    {
                        ToggleGroup = group,
                        State = on.Contains(name),
                        OnStateChanged = state => Received.Add($"{name} {state}"),
                    },
                }
            );
        }

        Stage.Root.Add(root);
        Run();
        return [.. root.FindAll<OrreryToggleButton>()];
    }

    /// <summary>
    /// Joins the names, so one comparison checks both which toggles are active and how many: "" is
    /// none, "b" is exactly one.
    /// </summary>
    private string On() => string.Concat(group.ActiveToggles().Select(static toggle => toggle.Object.Name));

    private void Tap(OrreryButton toggle)
    {
        Stage.Pointer.Press(toggle.Box.CanvasPosition);
        Stage.Pointer.Release(toggle.Box.CanvasPosition);
        Run();
    }
}
