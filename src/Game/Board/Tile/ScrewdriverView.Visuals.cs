using static Lexora.Engine.Condition;

namespace Lexora.Screwdriver;

/// <content>Scene objects and animations of the screwdriver.</content>
public sealed partial class ScrewdriverView
{
    private const string SHOW_ANIMATION_BOOL = "Show";
    private const string INSTANT_ANIMATION_BOOL = "Instant";
    private const string UNSCREW_TRIGGER = "Unscrew";
    private const string Tool = "Tool";
    private const float RestTurn = -6;
    private const float Length = 180;

    /// <summary>Default position, relative to the bottom center of the tile.</summary>
    private static readonly Vector2 Rest = new(0, 42);

    /// <summary>Offset of the tip from the center of the tool at rest. The tool rotates around its tip.</summary>
    private static readonly Vector2 RestTip =
        Length / 2 * new Vector2(MathF.Cos(RestTurn * MathF.PI / 180), -MathF.Sin(RestTurn * MathF.PI / 180));

    private static readonly GridDirection[] Directions = Enum.GetValues<GridDirection>();

    /// <summary>Each screwdriver has the same color as its plank.</summary>
    private static readonly ColorShades[] Colors =
    [
        ShadePalette.Lagoon,
        ShadePalette.Coral,
        ShadePalette.Honey,
        ShadePalette.Iris,
        ShadePalette.Fern,
        ShadePalette.Rose,
    ];

    /// <summary>Rotation of the tool in degrees for each direction of the target plank.</summary>
    private static readonly (GridDirection[] Ways, float Turn)[] Aims =
    [
        ([GridDirection.Up, GridDirection.Left], -140),
        ([GridDirection.Up, GridDirection.Right], -40),
        ([GridDirection.Down, GridDirection.Left], 140),
        ([GridDirection.Down, GridDirection.Right], 40),
        ([GridDirection.Up], -90),
        ([GridDirection.Down], 90),
        ([GridDirection.Left], 180),
        ([], 0),
    ];

    private static readonly Channel Flight = Channel.Of<ScrewdriverView>(
        "flight",
        view => view.flight,
        (view, value) => view.Fly(value)
    );

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [SHOW_ANIMATION_BOOL, INSTANT_ANIMATION_BOOL, .. Directions.Select(static way => way.ToString())],
        Triggers = [UNSCREW_TRIGGER],
        SkipParameter = INSTANT_ANIMATION_BOOL,
        States =
        [
            new("Hidden")
            {
                When = { { IfNot(SHOW_ANIMATION_BOOL), If(INSTANT_ANIMATION_BOOL) } },
                Clip = new(0) { Track.Fade(0, 0) },
            },
            new("Shown")
            {
                When = { If(SHOW_ANIMATION_BOOL) },
                Clip = new(0.3f)
                {
                    Track.Fade(0, 1, end: 0.5f),
                    Track.Move(new(0, 30), default, Ease.OutBack).On(Tool),
                },
            },
            // State after the category was found. The screwdriver waits until the tile starts the unscrew animation,
            // or disappears if that doesn't happen in time.
            new("Released")
            {
                When = { { IfNot(SHOW_ANIMATION_BOOL), IfNot(INSTANT_ANIMATION_BOOL) } },
                From = ["Shown"],
                Clip = new(4) { Track.Fade(1, 0, start: 0.95f) },
                Next = "Hidden",
            },
            .. Aims.Select(static aim => Unscrewing(aim.Ways, aim.Turn)),
        ],
    };

    public static ColorShades GetShades(int screwdriverIndex) => Colors[screwdriverIndex % Colors.Length];

    /// <summary>
    /// Name of the picture that is shown on the screws and on the handle, so that they can be matched without color.
    /// </summary>
    public static string SlotOf(int screwdriverIndex) => $"slot {screwdriverIndex % Colors.Length}";

    public static SceneObject Build()
    {
        var tool = Box.Square(Length, x: RestTip.X, y: RestTip.Y);
        tool.Pivot = new(1, 0.5f);
        tool.Rotation = RestTurn;
        return new("Screwdriver")
        {
            Box.Sized(0, 0, Anchor.Bottom, Rest.X, Rest.Y),
            new Group(),
            new Animator(StateMachine),
            new ScrewdriverView(),
            new SceneObject(Tool)
            {
                tool,
                new Picture("screwdriver"),
                new SceneObject("Slot") { Box.Square(28, x: -0.36f * Length), new Picture() },
            },
        };
    }

    /// <summary>
    /// The state in which the screwdriver moves its tip to the screw, turns the screw and releases the plank.
    /// </summary>
    private static State Unscrewing(GridDirection[] ways, float turn)
    {
        var state = new State($"Unscrew {string.Concat(ways)}")
        {
            Clip = new(0.9f)
            {
                Track.Of(Flight, 0, 1, Ease.InOut, end: 0.4f),
                Track.Move(default, -RestTip, Ease.InOut, end: 0.4f).On(Tool),
                Track
                    .Keyframes(
                        Channel.Rotation,
                        (0, RestTurn),
                        (0.04f, RestTurn),
                        (0.4f, turn),
                        (0.5f, turn + 16),
                        (0.6f, turn - 16),
                        (0.7f, turn + 16),
                        (0.8f, turn)
                    )
                    .On(Tool),
                Track.Fade(1, 0, start: 0.85f),
                { 0.36f, nameof(UnscrewSoundAnimationEvent) },
                { 0.72f, nameof(UnboardSoundAnimationEvent) },
                { 0.72f, nameof(OnUnscrewAnimationEvent) },
            },
            Next = "Hidden",
        };
        state.When.Add(On(UNSCREW_TRIGGER), [.. ways.Select(static way => If(way.ToString()))]);
        return state;
    }
}
