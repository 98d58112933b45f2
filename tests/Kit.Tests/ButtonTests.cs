namespace Lexora.Kit.Tests;

public sealed class ButtonTests : StageTest
{
    private static readonly Vector2 Middle = new(540, 960);

    [Theory]
    [InlineData("", "OK", 400)]
    [InlineData("play", "Continuer à jouer", 400)]
    [InlineData("", "Meine Daten nicht verkaufen oder weitergeben", 820)]
    public void A_label_stays_on_its_button_in_every_language(string icon, string text, float width)
    {
        var button = Button.Build(Box.Sized(width, 150), text, null, icon: icon);
        Stage.Open(new Scene("Buttons") { button });
        Run(0.1);

        var label = button.FindAll<Label>().Single();
        Assert.InRange(label.Box.CanvasRect.Left, button.Box.CanvasRect.Left + 30, button.Box.CanvasRect.MidX);
        Assert.InRange(label.TextSize.Width, 20, label.Box.Width + 1);
    }

    [Theory]
    [InlineData(0, 0.1, "click")]
    [InlineData(0, 1, "click")]
    [InlineData(0.5f, 0.1, "click")]
    [InlineData(0.5f, 1, "long click")]
    public void A_press_is_a_click_or_a_long_one(float threshold, double time, string received)
    {
        Add(new() { LongClickThreshold = threshold });
        Stage.Pointer.Press(Middle);
        Run(time);
        Stage.Pointer.Release(Middle);
        Run();
        Assert.Equal([received], Told);
    }

    [Fact]
    public void A_press_that_wanders_off_is_none_though_it_returns()
    {
        Add(new());
        foreach (var way in (float[])[11, 9])
        {
            Stage.Pointer.Press(Middle);
            Stage.Pointer.Move(Middle + new Vector2(way, 0));
            Run();
            Stage.Pointer.Release(Middle);
            Run();
        }

        Assert.Equal(["click"], Told);
    }

    [Fact]
    public void A_disabled_button_neither_clicks_nor_holds()
    {
        var button = Add(new() { LongClickThreshold = 0.5f });
        var group = button.Object.Add(new Group());
        button.SetButtonEnabled(false);
        Stage.Pointer.Press(Middle);
        Run(1);
        Stage.Pointer.Release(Middle);
        Run();
        Assert.Empty(Told);
        Assert.Equal(0.5f, group.Alpha);
    }

    [Fact]
    public void A_button_that_can_fade_goes_when_it_has_faded()
    {
        var button = Add(new() { OnHidden = () => Told.Add("hidden"), OnShown = () => Told.Add("shown") });
        button.Object.Add(new Animator(Fading));
        button.Show();
        Run(0.3);
        button.Hide();
        Run(0.1);
        Assert.True(button.Object.Active);
        Run(0.2);
        Assert.False(button.Object.Active);
        Assert.Equal(["shown", "hidden"], Told);

        button.Show();
        button.Hide(instant: true);
        Assert.False(button.Object.Active);
    }

    [Fact]
    public void What_is_pressed_through_a_button_hears_it_too()
    {
        Stage.Root.Add(new SceneObject("Below") { Box.Square(300), new Listener(Told) });
        Add(new() { Passthrough = true });
        Add(new() { Passthrough = true });
        Stage.Pointer.Press(Middle);
        Run();
        Assert.Equal(["below"], Told);
    }

    [Fact]
    public void A_click_goes_through_a_button_to_the_one_below()
    {
        Add(new());
        Add(new() { Passthrough = true });
        Stage.Pointer.Press(Middle);
        Stage.Pointer.Release(Middle);
        Run();
        Assert.Equal(["click", "click"], Told);
    }

    private static AnimationStateMachine Fading { get; } =
        new()
        {
            Bools = ["Show", "Instant"],
            Skip = "Instant",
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

    private OrreryButton Add(OrreryButton button)
    {
        button.OnClicked += () => Told.Add("click");
        button.OnLongClicked += () => Told.Add("long click");
        Stage.Root.Add(new SceneObject("Button") { Box.Square(200), button });
        Run();
        return button;
    }

    private sealed class Listener(List<string> received) : Component, IPointerDown
    {
        public void OnPointerDown(PointerEvent press) => received.Add("below");
    }
}
