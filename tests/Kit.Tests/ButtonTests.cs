/*
 * Drives buttons on a test stage with a simulated pointer and checks what they report and how they
 * look. Most tests call Add, which places a button under Middle and connects its events to the
 * Received list, then press, move or release the pointer. Run advances the stage in between, so
 * that input and animations take effect before the assertions. The order of entries in Received is
 * part of what is checked.
 */
namespace Lexora.Kit.Tests;

public sealed class ButtonTests : StageTest
{
    /// <summary>
    /// Buttons are added without a position of their own, and the tests rely on this point hitting
    /// them.
    /// </summary>
    private static readonly Vector2 Middle = new(540, 960);

    [Theory]
    [InlineData("", "OK", 400)]
    [InlineData("play", "Continuer à jouer", 400)]
    [InlineData("", "Meine Daten nicht verkaufen oder weitergeben", 820)]
    public void Button_label_fits_the_button_in_every_language(string icon, string text, float width)
    {
        var button = Button.Build(Box.Sized(width, 150), text, null, icon: icon);
        Stage.Open(new Scene("Buttons") { button });
        Run(0.1);

        var label = button.FindAll<Label>().Single();
        // The label must start at least 30 units inside the left edge but before the centre. The
        // lower limit of 20 on the text width catches a text that has collapsed, and the upper one
        // allows a single unit beyond the label's box.
        Assert.InRange(label.Box.CanvasRect.Left, button.Box.CanvasRect.Left + 30, button.Box.CanvasRect.MidX);
        Assert.InRange(label.TextSize.Width, 20, label.Box.Width + 1);
    }

    [Theory]
    [InlineData(0, 0.1, "click")]
    [InlineData(0, 1, "click")]
    [InlineData(0.5f, 0.1, "click")]
    [InlineData(0.5f, 1, "long click")]
    public void Button_press_is_reported_as_either_a_click_or_a_long_click(
        float threshold,
        double time,
        string received
    )
    {
        // With a threshold of 0, holding for a whole second is still a click. With 0.5, 0.1 s
        // gives a click and 1 s a long click; the release afterwards must not add a click, since
        // exactly one entry is expected.
        Add(new() { LongClickThreshold = threshold });
        Stage.Pointer.Press(Middle);
        Run(time);
        Stage.Pointer.Release(Middle);
        Run();
        Assert.Equal([received], Received);
    }

    [Fact]
    public void Press_on_a_button_is_not_a_click_if_the_pointer_moved_too_far()
    {
        Add(new());
        // Both distances stay on the button, which reaches 100 units from its centre, so only the
        // movement can cancel the click. The limit lies between 9 and 11 units, and two presses
        // leave one click.
        foreach (var distance in (float[])[11, 9])
        {
            Stage.Pointer.Press(Middle);
            Stage.Pointer.Move(Middle + new Vector2(distance, 0));
            Run();
            Stage.Pointer.Release(Middle);
            Run();
        }

        Assert.Equal(["click"], Received);
    }

    [Theory]
    [InlineData(60, "click")]
    [InlineData(62)]
    public void Small_button_with_an_enlarged_touch_area_reacts_next_to_its_edges(
        float distance,
        params string[] received
    )
    {
        // The button ends 44 units from its centre. A press 60 units away on both axes is 16
        // beyond the edge and still counts; at 62 nothing may arrive, so the params array is
        // empty.
        Stage.Root.Add(TouchArea.Enlarge(Button.Build(Box.Square(88), "", () => Received.Add("click"))));
        Run();
        Stage.Pointer.Press(Middle + new Vector2(distance, -distance));
        Run();
        Stage.Pointer.Release(Middle + new Vector2(distance, -distance));
        Run();
        Assert.Equal(received, Received);
    }

    [Fact]
    public void Disabled_button_is_faded_and_ignores_clicks()
    {
        // The press lasts longer than the threshold, so the empty list rules out a long click as
        // well as a click.
        var button = Add(new() { LongClickThreshold = 0.5f });
        var group = button.Object.Add(new Group());
        button.SetButtonEnabled(false);
        Stage.Pointer.Press(Middle);
        Run(1);
        Stage.Pointer.Release(Middle);
        Run();
        Assert.Empty(Received);
        Assert.Equal(0.5f, group.Alpha);
    }

    [Theory]
    [InlineData("nothing", true)]
    [InlineData("the pointer leaves")]
    [InlineData("a finger is lifted")]
    [InlineData("it is disabled")]
    [InlineData("it is covered")]
    [InlineData("it disappears and returns")]
    public void Button_is_enlarged_and_shows_a_hand_only_while_the_pointer_can_click_it(
        string end,
        bool isHovered = false
    )
    {
        var button = Add(new());
        Stage.Pointer.Move(Middle);
        Run(0.2);
        Assert.True(button.Box.Zoom > 1 && Stage.Pointer.ShowsHand);
        // No further frame may be due once the enlargement has settled, or a resting pointer would
        // keep the stage busy.
        Assert.Null(Stage.UntilNextFrame(drawn: false));

        switch (end)
        {
            case "the pointer leaves":
                Stage.Pointer.Move(default);
                break;
            case "a finger is lifted":
                Stage.Pointer.Press(Middle);
                Stage.Pointer.Release(Middle);
                Stage.Pointer.Leave();
                break;
            case "it is disabled":
                button.Interactable = false;
                break;
            case "it is covered":
                Stage.Root.Add(new SceneObject("Cover") { new Shape { BlocksPointer = true } });
                Stage.Pointer.Move(Middle + Vector2.One);
                break;
            case "it disappears and returns":
                // The pointer isn't moved afterwards, so being under it again is not enough to
                // bring the hover state back.
                button.Object.Active = false;
                button.Object.Active = true;
                break;
        }

        Run(0.2);
        Assert.Equal((isHovered, isHovered), (button.Box.Zoom > 1, Stage.Pointer.ShowsHand));
    }

    [Fact]
    public void Hidden_button_is_deactivated_after_its_fade_animation()
    {
        var button = Add(new() { OnHidden = () => Received.Add("hidden"), OnShown = () => Received.Add("shown") });
        button.Object.Add(new Animator(Fading));
        button.Show();
        // The clips last 0.2 s. Showing gets 0.3 s to finish; hiding is checked after 0.1 s,
        // halfway through, and again after 0.3 s in total.
        Run(0.3);
        button.Hide();
        Run(0.1);
        Assert.True(button.Object.Active);
        Run(0.2);
        Assert.False(button.Object.Active);
        Assert.Equal(["shown", "hidden"], Received);

        button.Show();
        // No Run follows, so an instant hide has to deactivate the object within the call itself.
        button.Hide(instant: true);
        Assert.False(button.Object.Active);
    }

    [Fact]
    public void Pass_through_button_forwards_the_press_to_the_object_below()
    {
        // Objects added later lie on top, so the press passes through two buttons. The listener
        // must still hear of it exactly once.
        Stage.Root.Add(new SceneObject("Below") { Box.Square(300), new Listener(Received) });
        Add(new() { Passthrough = true });
        Add(new() { Passthrough = true });
        Stage.Pointer.Press(Middle);
        Run();
        Assert.Equal(["below"], Received);
    }

    [Fact]
    public void Click_on_a_pass_through_button_also_clicks_the_button_below()
    {
        Add(new());
        Add(new() { Passthrough = true });
        Stage.Pointer.Press(Middle);
        Stage.Pointer.Release(Middle);
        Run();
        Assert.Equal(["click", "click"], Received);
    }

    /// <summary>
    /// The event in each clip sits at its very end, 0.2 s, so Shown and Hidden are called only when
    /// the fade is complete. Deactivating the button depends on that call.
    /// </summary>
    private static AnimationStateMachine Fading { get; } =
        new()
        {
            Bools = ["Show", "Instant"],
            SkipParameter = "Instant",
            States =
            [
                new("Rest"),
                new("In")
                {
                    When = { Condition.If("Show") },
                    Clip = new(0.2f) { Track.Fade(0, 1), { 0.2f, nameof(OrreryButton.Shown) } },
                },
                new("Out")
                {
                    When = { Condition.IfNot("Show") },
                    Clip = new(0.2f) { Track.Fade(1, 0), { 0.2f, nameof(OrreryButton.Hidden) } },
                },
            ],
        };

    /// <summary>
    /// The events are connected before the button joins the stage, and the final Run lets the stage
    /// take it in, so callers can press at once.
    /// </summary>
    private OrreryButton Add(OrreryButton button)
    {
        button.OnClicked += () => Received.Add("click");
        button.OnLongClicked += () => Received.Add("long click");
        Stage.Root.Add(new SceneObject("Button") { Box.Square(200), button });
        Run();
        return button;
    }

    private sealed class Listener(List<string> received) : Component, IPointerDown
    {
        public void OnPointerDown(PointerEvent press) => received.Add("below");
    }
}
