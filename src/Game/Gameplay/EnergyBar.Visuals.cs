/*
 * Builds the scene of the moves bar and paints its parts from two inputs, Mode and
 * WarningProgress. Three animators work side by side: one for gained and lost moves and mistakes,
 * one for the warning color, and one for the explanation in place of the bar. Refresh sets their
 * parameters, and the clips call back to OnEnergyAdded and OnEnergyLow. The warning animation
 * writes WarningProgress, whose setter repaints everything through UpdateColors.
 */
using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <content>The icon, the number and the bar, and their animations.</content>
public sealed partial class EnergyBar
{
    private const string ADD_ANIMATION_TRIGGER = "Add";
    private const string REMOVE_ANIMATION_TRIGGER = "Remove";
    private const string MISTAKE_ANIMATION_TRIGGER = "Mistake";
    private const string INSTANT_ANIMATION_BOOL = "Instant";
    private const string STATE_ANIMATION_INT = "State";
    private const string EXPLAINED_ANIMATION_BOOL = "Explained";

    /// <summary>
    /// Values of the State parameter, chosen by GetState. With 20 moves in total and a threshold of
    /// 5, 20 moves give Full, 6 give Middle and 5 give Low. Full is tested first, so 3 of 3 moves
    /// are Full despite the threshold.
    /// </summary>
    private const int Full = 0;
    private const int Middle = 1;
    private const int Low = 2;

    /// <summary>Duration of a color change in seconds. The change has <see cref="ColorSteps"/> steps.</summary>
    private const float ColorChangeTime = 0.25f;
    /// <summary>
    /// Each step is 1/8 of the blend, so a change of 0.25 seconds moves on about every 0.03
    /// seconds.
    /// </summary>
    private const float ColorSteps = 8;

    /// <summary>
    /// Lets the tracks of Colors animate WarningProgress. Values are written through the setter, so
    /// they are rounded and repaint the bar.
    /// </summary>
    private static readonly Channel WarningChannel = Channel.Of<EnergyBar>(
        nameof(WarningProgress),
        static bar => bar.WarningProgress,
        static (bar, value) => bar.WarningProgress = value
    );

    /// <summary>Animations for a change of the number of moves.</summary>
    private static readonly AnimationStateMachine Changes = new()
    {
        Triggers = [ADD_ANIMATION_TRIGGER, REMOVE_ANIMATION_TRIGGER, MISTAKE_ANIMATION_TRIGGER],
        States =
        [
            new("Rest"),
            new("Remove")
            {
                When = { On(REMOVE_ANIMATION_TRIGGER) },
                Clip = new(0.25f) { Track.Keyframes(Channel.Scale, (0, 1), (0.4f, 1.2f), (1, 1)).On("Number") },
            },
            new("Add")
            {
                When = { On(ADD_ANIMATION_TRIGGER) },
                Clip = new(2)
                {
                    Track.Keyframes(Channel.Scale, (0, 1), (0.05f, 1.2f), (0.125f, 1)).On("Number"),
                    Track.Keyframes(Channel.Fade, (0, 0), (0.1f, 0), (0.2f, 1), (0.85f, 1), (1, 0)).On("Gain"),
                    { 0, nameof(OnEnergyAdded) },
                },
            },
            new("Mistake")
            {
                When = { On(MISTAKE_ANIMATION_TRIGGER) },
                Clip = new(0.3f)
                {
                    Track.Keyframes(Channel.Rotation, (0, 0), (0.3f, -12), (0.7f, 12), (1, 0)).On("Bolt"),
                },
            },
        ],
    };

    /// <summary>
    /// Turns the bar red when few moves are left. A resumed level with few moves starts red, without the warning
    /// effects.
    /// </summary>
    private static readonly AnimationStateMachine Colors = new()
    {
        Bools = [INSTANT_ANIMATION_BOOL],
        Ints = [STATE_ANIMATION_INT],
        SkipParameter = INSTANT_ANIMATION_BOOL,
        States =
        [
            new("Many")
            {
                // Entries side by side are alternatives, as the state can't be Full and Middle at
                // once. The inner braces in the next state group conditions that must hold
                // together.
                When = { Is(STATE_ANIMATION_INT, Full), Is(STATE_ANIMATION_INT, Middle) },
                Blend = ColorChangeTime,
            },
            new("Few at once")
            {
                When = { { If(INSTANT_ANIMATION_BOOL), Is(STATE_ANIMATION_INT, Low) } },
                Clip = new(0) { Track.Of(WarningChannel, 1, 1) },
            },
            new("Few")
            {
                From = ["Many"],
                When = { Is(STATE_ANIMATION_INT, Low) },
                Blend = ColorChangeTime,
                Clip = new(0.5f)
                {
                    Track.Of(WarningChannel, 1, 1),
                    Track.Keyframes(Channel.Scale, (0, 1), (0.4f, 1.15f), (1, 1)).On("Bolt"),
                    { 0, nameof(OnEnergyLow) },
                },
            },
        ],
    };

    /// <summary>Replaces the bar with an explanation until the player makes their first move.</summary>
    private static readonly AnimationStateMachine Explanation = new()
    {
        Bools = [EXPLAINED_ANIMATION_BOOL],
        States =
        [
            new("Bar") { When = { IfNot(EXPLAINED_ANIMATION_BOOL) }, Blend = 0.25f },
            new("Text")
            {
                When = { If(EXPLAINED_ANIMATION_BOOL) },
                Clip = new(0) { Track.Fade(0, 0).On("Bar"), Track.Fade(1, 1).On("Explanation") },
            },
        ],
    };

    /// <summary>
    /// Separate animators let a single Refresh play the loss of a move and start the warning at the
    /// same time.
    /// </summary>
    private readonly Animator changes = new(Changes);
    /// <summary>
    /// Refresh sets Instant before State, so that a change to Low already finds the right value to
    /// choose between "Few at once" and "Few".
    /// </summary>
    private readonly Animator colors = new(Colors);
    private readonly Animator explanation = new(Explanation);
    private readonly Label explanationLabel = new("", TextStyles.Paragraph with { MaxLines = 2 });
    private readonly Label gainLabel = new("", TextStyles.Badge with { Align = SKTextAlign.Left });
    private readonly Shape disc = new();
    private readonly Picture bolt = new("bolt");

    /// <summary>The number of moves that were just added.</summary>
    private readonly VexMultipleText energyAdditionText = new();

    /// <summary>
    /// Looked up on first use and then kept. The counter is added in Build, so this must not be
    /// read before the scene has been built.
    /// </summary>
    private EnergyCounter Counter => field ??= Object.Find<EnergyCounter>()!;

    /// <summary>Blend between the normal color (0) and the warning color (1).</summary>
    private float WarningProgress
    {
        get;
        set
        {
            // Rounds to the nearest step: 0.3 becomes 2.4 steps, then 2, and is stored as 0.25.
            // Without a warning the value stays 0, whatever the animation writes.
            field = HasWarning ? MathF.Round(value * ColorSteps) / ColorSteps : 0;
            UpdateColors();
        }
    }

    /// <summary>The level type whose colors the bar has.</summary>
    public Mode Mode
    {
        get;
        set
        {
            field = value;
            UpdateColors();
        }
    } = Mode.Normal;

    /// <summary>
    /// Can be set only while the bar is being created, so a bar keeps this choice for its lifetime.
    /// </summary>
    private bool HasWarning { get; init; }

    /// <param name="hasWarning">
    /// Whether the bar turns red when few moves are left. Disabled after the level is won.
    /// </param>
    public static SceneObject Build(bool hasWarning = true)
    {
        // Created before the tree, because the tree contains the bar's own fields. UpdateColors
        // and the animators later change these same objects.
        var bar = new EnergyBar
        {
            ProgressBar = new Slider { From = Slider.End.Reading },
            HasWarning = hasWarning,
        };
        // Animation tracks find their targets by the names "Bolt", "Bar", "Explanation" and "Gain"
        // used here, and "Number" from EnergyCounter.Build, so a name must be changed in both
        // places. The groups with an alpha of 0 stay hidden until a clip fades them in.
        return new("Moves")
        {
            bar,
            bar.changes,
            bar.colors,
            bar.explanation,
            new SceneObject("Bolt")
            {
                Box.At(18, 18, 76, 76),
                new RightToLeftMirror(),
                bar.disc,
                new SceneObject("Icon") { Box.Square(50), bar.bolt },
            },
            EnergyCounter.Build(),
            new SceneObject("Bar")
            {
                Box.Stretch(214, 42, 34, 42),
                new RightToLeftMirror(),
                new Group(),
                bar.ProgressBar,
            },
            new SceneObject("Explanation")
            {
                Box.At(224, 8, 410, 96),
                new RightToLeftMirror(),
                new Group { Alpha = 0 },
                bar.explanationLabel,
                new LocallyTmpUiText { locallyKey = LexoraKeys.MOVE_COST },
            },
            new SceneObject("Gain")
            {
                // Place the number of added moves above the bar, so that the growing bar stays visible.
                Box.At(214, 0, 200, 44),
                new RightToLeftMirror(),
                new Group { Alpha = 0 },
                bar.energyAdditionText,
                bar.gainLabel,
                new Caption(),
            },
        };
    }

    /// <summary>
    /// Paints the bar for the first time. The initial value of Mode goes straight to its field
    /// without running the setter, so nothing has been painted before.
    /// </summary>
    protected override void OnCreated() => UpdateColors();

    /// <summary>
    /// Computes all colors anew from Mode and WarningProgress, so the order in which these two
    /// change doesn't matter. Needs the counter and the ProgressBar that Build provides.
    /// </summary>
    private void UpdateColors()
    {
        disc.Body = Bodies.Flat(Palette.Sun.Mix(Palette.Ember, WarningProgress));
        // The copy changes only the fill, so the line limit set at creation is kept.
        explanationLabel.Style = explanationLabel.Style with { Fill = Mode.Text };
        gainLabel.Style = gainLabel.Style with { Fill = Mode.Text };
        bolt.Tint = Palette.SunText.Mix(SKColors.White, WarningProgress);
        Counter.Color = Mode.Text.Mix(Mode.IsDark ? Palette.FewMoves.To : Palette.EmberText, WarningProgress);
        ProgressBar!.Track = Mode.BarTrack;
        // Both ends of the gradient are mixed separately. At 0.5, each end is halfway between its
        // normal and its warning color.
        ProgressBar.Fill = new(
            Palette.Moves.From.Mix(Palette.FewMoves.From, WarningProgress),
            Palette.Moves.To.Mix(Palette.FewMoves.To, WarningProgress),
            IsHorizontal: true
        );
    }
}
