using static Lexora.Engine.Condition;

namespace Lexora.Kit;

/// <summary>Turns something on or off.</summary>
public sealed class Switch : OrreryToggleButton
{
    private const float Way = 56;

    private static readonly AnimationPlan Plan = new()
    {
        Bools = ["On"],
        States =
        [
            new("Off"),
            new("On")
            {
                When = { If("On") },
                Clip = new(0.15f) { Track.Fade(0, 1).On("Track/Green"), Track.Shift(Vector2.Zero, new(Way, 0)).On("Track/Knob") },
            },
            new("Going off")
            {
                When = { IfNot("On") },
                From = ["On"],
                Clip = new(0.15f) { Track.Fade(1, 0).On("Track/Green"), Track.Shift(new(Way, 0), Vector2.Zero).On("Track/Knob") },
                Next = "Off",
            },
        ],
    };

    /// <param name="box">The switch is 124 x 68 and lies in the middle; all of the box can be pressed.</param>
    public static SceneObject Build(Box box, bool isOn, Action<bool>? changed) => new("Switch")
    {
        box,
        new Switch { State = isOn, OnStateChanged = changed },
        new Animator(Plan) { Clock = Time.Unscaled },
        new SceneObject("Track")
        {
            Box.Sized(124, 68),
            new Shape(Bodies.Flat(Palette.SwitchedOff)),
            new SceneObject("Green") { new Group { Alpha = 0 }, new Shape(Bodies.Flat(Palette.Leaf)) },
            new SceneObject("Knob") { Box.Square(54, Anchor.Left, 7), new Shape(Bodies.Knob) },
        },
    };

    protected override void OnEnabled()
    {
        base.OnEnabled();

        // It only moves when it is switched, not when it appears.
        if (State)
        {
            Get<Animator>()!.Play("On", 1);
        }
    }
}
