using static Lexora.Engine.Condition;

namespace Lexora.Screwdriver;

/// <summary>A plank that covers a tile, with a screw at each end.</summary>
public sealed class PlankView : Component
{
    private const string SHOW_ANIMATION_BOOL = "Show";
    private const string INSTANT_ANIMATION_BOOL = "Instant";
    private const string UNBOARD_TRIGGER = "Unboard";
    private const string Slot = "Slot";

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [SHOW_ANIMATION_BOOL, INSTANT_ANIMATION_BOOL],
        Triggers = [UNBOARD_TRIGGER],
        SkipParameter = INSTANT_ANIMATION_BOOL,
        States =
        [
            new("Hidden")
            {
                When = { { IfNot(SHOW_ANIMATION_BOOL), If(INSTANT_ANIMATION_BOOL) } },
                Clip = new(0) { Track.Fade(0, 0) },
            },
            new("Nailed")
            {
                When = { If(SHOW_ANIMATION_BOOL) },
                From = ["Hidden", "Falls"],
                Clip = new(0.3f)
                {
                    Track.Fade(0, 1, end: 0.4f),
                    Track.Scale(1.25f, 1).On("Board"),
                    Screw("Left", 360, 0),
                    Screw("Right", 360, 0),
                },
            },
            // The plank waits for its screwdriver, and falls after a timeout if the screwdriver doesn't arrive.
            new("Loose")
            {
                When = { { IfNot(SHOW_ANIMATION_BOOL), IfNot(INSTANT_ANIMATION_BOOL) } },
                From = ["Nailed"],
                Clip = new(4),
                Next = "Falls",
            },
            new("Falls")
            {
                When = { On(UNBOARD_TRIGGER) },
                From = ["Nailed", "Loose"],
                Clip = new(0.5f)
                {
                    Screw("Left", 0, -720),
                    Screw("Right", 0, -720),
                    Track.Rotate(0, 25, Ease.In, start: 0.4f).On("Board"),
                    Track.Move(default, new(0, -70), Ease.In, start: 0.4f).On("Board"),
                    Track.Fade(1, 0, Ease.In, start: 0.5f),
                    { 0.2f, nameof(NotifyUncovered) },
                },
                Next = "Hidden",
            },
        ],
    };

    private Animator Animator => field ??= Get<Animator>()!;

    /// <summary>The plank's number, or -1 after its removal.</summary>
    public int PlankIndex { get; private set; } = -1;

    /// <summary>Whether the plank still covers the tile. True until its screwdriver has removed it.</summary>
    public bool IsCovering => Animator.CurrentState is "Nailed" or "Loose";

    /// <summary>The screw at which the screwdriver aims.</summary>
    public required SceneObject PlankTarget { get; init; }

    public static SceneObject Build()
    {
        var target = BuildScrew("Right", Anchor.Right);
        return new("Plank")
        {
            Box.Sized(244, 56),
            new Animator(StateMachine),
            new PlankView { PlankTarget = target },
            new SceneObject("Board")
            {
                new Shape(Bodies.Plank),
                new SceneObject("Grain") { Box.Stretch(bottom: 7), new Picture("grain") },
                BuildScrew("Left", Anchor.Left),
                target,
            },
        };
    }

    /// <summary>Sets the plank's number, colors and position on the tile.</summary>
    public void Init(int plankIndex, (float Height, float Angle) place)
    {
        PlankIndex = plankIndex;
        Box.Position = new(0, place.Height);
        Box.Rotation = place.Angle;
        var shades = ScrewdriverView.GetShades(plankIndex);
        foreach (var picture in Object.FindAll<Picture>(includeInactive: true))
        {
            picture.Tint = shades.Medium;
            if (picture.Object.Name == Slot)
            {
                picture.Name = ScrewdriverView.SlotOf(plankIndex);
                picture.Tint = shades.Text;
            }
        }
    }

    public void SetPlank(bool active, bool instant)
    {
        if (active || instant)
        {
            Animator.Reset(UNBOARD_TRIGGER);
        }

        Animator.Set(INSTANT_ANIMATION_BOOL, instant);
        Animator.Set(SHOW_ANIMATION_BOOL, active);
    }

    public void Unboard()
    {
        PlankIndex = -1;
        Animator.Trigger(UNBOARD_TRIGGER);
    }

    private void NotifyUncovered() => Object.Parent!.Get<BoardsView>()!.NotifyIfUncovered();

    private static Track Screw(string side, float from, float to) =>
        Track.Rotate(from, to, Ease.InOut, end: 0.5f).On($"Board/{side}");

    private static SceneObject BuildScrew(string name, Anchor end) =>
        new(name)
        {
            Box.Square(28, end with { Pivot = new(0.5f) }, end == Anchor.Left ? 23 : -23, 3.5f),
            new Picture("screw"),
            new SceneObject(Slot) { new Picture() },
        };
}
