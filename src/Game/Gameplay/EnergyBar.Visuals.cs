using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <content>The bolt, the number and the bar, and how they change.</content>
public sealed partial class EnergyBar
{
    private const string ADD_ANIMATION_TRIGGER = "Add";
    private const string REMOVE_ANIMATION_TRIGGER = "Remove";
    private const string MISTAKE_ANIMATION_TRIGGER = "Mistake";
    private const string INSTANT_ANIMATION_BOOL = "Instant";
    private const string STATE_ANIMATION_INT = "State";
    private const string EXPLAINED_ANIMATION_BOOL = "Explained";

    private const int Full = 0;
    private const int Middle = 1;
    private const int Low = 2;

    /// <summary>The colours pass into each other in this many seconds, through this many shades.</summary>
    private const float ColorChangeTime = 0.25f;
    private const float Shades = 8;

    private static readonly Channel WarningChannel = Channel.Of<EnergyBar>(
        nameof(WarningProgress),
        static bar => bar.WarningProgress,
        static (bar, heat) => bar.WarningProgress = heat
    );

    /// <summary>What a change of the moves shows.</summary>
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

    /// <summary>The colours for many and few moves. Who comes back to a last few is not warned again.</summary>
    private static readonly AnimationStateMachine Colors = new()
    {
        Bools = [INSTANT_ANIMATION_BOOL],
        Ints = [STATE_ANIMATION_INT],
        Skip = INSTANT_ANIMATION_BOOL,
        States =
        [
            new("Many")
            {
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

    /// <summary>Before the first move of all, words in the place of the bar say what moves are.</summary>
    private static readonly AnimationStateMachine Explanation = new()
    {
        Bools = [EXPLAINED_ANIMATION_BOOL],
        States =
        [
            new("Bar") { When = { IfNot(EXPLAINED_ANIMATION_BOOL) }, Blend = 0.25f },
            new("Words")
            {
                When = { If(EXPLAINED_ANIMATION_BOOL) },
                Clip = new(0) { Track.Fade(0, 0).On("Bar"), Track.Fade(1, 1).On("Meaning") },
            },
        ],
    };

    private readonly Animator changes = new(Changes);
    private readonly Animator colors = new(Colors);
    private readonly Animator explanation = new(Explanation);
    private readonly Label meaning = new("", TextStyles.Paragraph with { Lines = 2 });
    private readonly Label gain = new("", TextStyles.Badge with { Align = SKTextAlign.Left });
    private readonly Shape disc = new();
    private readonly Picture bolt = new("bolt");

    /// <summary>Tells how many moves have just been won.</summary>
    private readonly VexMultipleText energyAdditionText = new();

    private EnergyCounter Counter => field ??= Object.Find<EnergyCounter>()!;

    /// <summary>How far the colours have turned from those of the level to those of the last moves, 0 to 1.</summary>
    private float WarningProgress
    {
        get;
        set
        {
            field = WarnsOfFew ? MathF.Round(value * Shades) / Shades : 0;
            GetColor();
        }
    }

    /// <summary>The kind of level whose look the bar takes.</summary>
    public Mode Mode
    {
        get;
        set
        {
            field = value;
            GetColor();
        }
    } = Mode.Normal;

    /// <summary>Off where nothing can be lost any more.</summary>
    private bool WarnsOfFew { get; init; }

    /// <param name="warnsOfFew">Whether it turns red for the last moves.</param>
    public static SceneObject Build(bool warnsOfFew = true)
    {
        var bar = new EnergyBar { ProgressBar = new Slider(), WarnsOfFew = warnsOfFew };
        return new("Moves")
        {
            bar,
            bar.changes,
            bar.colors,
            bar.explanation,
            new SceneObject("Bolt")
            {
                Box.At(18, 18, 76, 76),
                bar.disc,
                new SceneObject("Icon") { Box.Square(50), bar.bolt },
            },
            EnergyCounter.Build(),
            new SceneObject("Bar") { Box.Stretch(214, 42, 34, 42), new Group(), bar.ProgressBar },
            new SceneObject("Meaning")
            {
                Box.At(224, 8, 410, 96),
                new Group { Alpha = 0 },
                bar.meaning,
                new LocallyTmpUiText { locallyKey = LexoraKeys.MOVE_COST },
            },
            new SceneObject("Gain")
            {
                // Above the bar, which grows meanwhile.
                Box.At(214, 0, 200, 44),
                new Group { Alpha = 0 },
                bar.energyAdditionText,
                bar.gain,
            },
        };
    }

    protected override void OnCreated() => GetColor();

    private void GetColor()
    {
        disc.Body = Bodies.Flat(Palette.Sun.Mix(Palette.Ember, WarningProgress));
        (meaning.Style, gain.Style) = (meaning.Style with { Fill = Mode.Text }, gain.Style with { Fill = Mode.Text });
        bolt.Tint = Palette.SunText.Mix(SKColors.White, WarningProgress);
        Counter.Color = Mode.Text.Mix(Mode.IsDark ? Palette.FewMoves.To : Palette.EmberText, WarningProgress);
        ProgressBar!.Track = Mode.BarTrack;
        ProgressBar.Fill = new(
            Palette.Moves.From.Mix(Palette.FewMoves.From, WarningProgress),
            Palette.Moves.To.Mix(Palette.FewMoves.To, WarningProgress),
            Across: true
        );
    }
}
