/*
 * Builds the scene objects of a level button and defines the animations that switch its look. Both
 * public builders create a LevelButton, make a locked, a current and a won face for it, and hand
 * them to the private Build, which joins them under one root with the animator. The three faces
 * exist together, and the clips change which one shows through opacity and scale. After building,
 * call Initialize to fill in the number, then one of the Set methods to choose the state. Until
 * then the labels are blank and the locked face shows.
 */
using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <content>The appearance of locked, current and won levels, and the transitions between them.</content>
public sealed partial class LevelButton
{
    /// <summary>Distance between the centers of two levels on the path.</summary>
    public const float Spacing = 180;

    /// <summary>
    /// States of StateMachine, entered by name through GoTo. They are separate from the object
    /// names below, even where the text is the same.
    /// </summary>
    private const string LOCKED_STATE_NAME = "Locked";
    private const string UNLOCKED_STATE_NAME = "Unlocked";
    private const string CURRENT_LEVEL_STATE_NAME = "CurrentLevel";
    private const string COMPLETE_STATE_NAME = "Complete";
    private const string COMPLETED_STATE_NAME = "Completed";
    private const string INCOMPLETE_STATE_NAME = "Incomplete";
    /// <summary>
    /// Names both the condition that PressAnimation checks and the state it leads to, so the two
    /// uses change together.
    /// </summary>
    private const string PRESSED = "Pressed";

    /// <summary>
    /// Names of the child objects that the animation tracks target. An object built under another
    /// name would not be found by its tracks.
    /// </summary>
    private const string Locked = "Locked";
    private const string Current = "Current";
    private const string Won = "Won";
    /// <summary>
    /// A path rather than a name: the tick is a child of the won face, so it fades together with
    /// that face.
    /// </summary>
    private const string Tick = "Won/Tick";

    private const float Side = 120;
    private const float CurrentSide = 176;
    /// <summary>
    /// Corner radius far above half of either side (60 and 88), which turns a square slab into a
    /// disc.
    /// </summary>
    private const float Round = 1000;

    /// <summary>Size of the current level's button relative to the other buttons.</summary>
    private const float CurrentScale = CurrentSide / Side;

    /// <summary>Duration of the unlock animation in seconds.</summary>
    private const float UnlockTime = 0.85f;

    /// <summary>
    /// Shared by path buttons and list tiles. No state has a condition, so a button changes state
    /// only when GoTo asks for it. Track times are fractions of the clip, but the sound's time is
    /// in seconds: 0.48 * 0.85 = 0.408 s, the moment the current face starts to appear. Scales hide
    /// the size difference between faces: the current face starts at 120 / 176 = 0.68 and so
    /// matches the locked one, and the won face starts at 1.47 to match the current one. Unlocked
    /// and Complete end with the same face showing as CurrentLevel and Completed, which switch
    /// without a clip of their own length.
    /// </summary>
    private static readonly AnimationStateMachine StateMachine = new()
    {
        States =
        [
            new(LOCKED_STATE_NAME),
            new(UNLOCKED_STATE_NAME)
            {
                Clip = new(UnlockTime)
                {
                    Track.Fade(1, 0, start: 0.6f, end: 0.72f).On(Locked),
                    Track.Fade(0, 1, start: 0.48f, end: 0.6f).On(Current),
                    Track.Scale(1 / CurrentScale, 1, Ease.OutBack, 0.48f, 0.95f).On(Current),
                    { 0.48f * UnlockTime, nameof(SoundHelper.PlayLevelProgressionSound) },
                },
            },
            new(CURRENT_LEVEL_STATE_NAME)
            {
                Clip = new(0) { Track.Fade(0, 0).On(Locked), Track.Fade(1, 1).On(Current) },
            },
            new(COMPLETE_STATE_NAME)
            {
                Clip = new(0.9f)
                {
                    Track.Fade(0, 0).On(Locked),
                    Track.Fade(1, 0, start: 0.34f, end: 0.54f).On(Current),
                    Track.Scale(1, 1 / CurrentScale, Ease.InOut, 0.24f, 0.54f).On(Current),
                    Track.Fade(0, 1, start: 0.24f, end: 0.37f).On(Won),
                    Track.Scale(CurrentScale, 1, Ease.InOut, 0.24f, 0.54f).On(Won),
                    Track.Scale(0, 1, Ease.OutBack, 0.67f).On(Tick),
                },
            },
            new(COMPLETED_STATE_NAME)
            {
                Clip = new(0) { Track.Fade(0, 0).On(Locked), Track.Fade(1, 1).On(Won) },
            },
            new(INCOMPLETE_STATE_NAME)
            {
                Clip = new(0.4f) { Track.Fade(1, 0).On(Current), Track.Scale(1, 1 / CurrentScale).On(Current) },
            },
        ],
    };

    /// <summary>Shrinks the current level slightly while it is pressed.</summary>
    private static readonly AnimationStateMachine PressAnimation = new()
    {
        Bools = [PRESSED],
        States =
        [
            new("Rest") { When = { IfNot(PRESSED) }, Blend = 0.12f },
            new(PRESSED)
            {
                When = { If(PRESSED) },
                Clip = new(0.06f) { Track.Scale(1, 0.96f) },
            },
        ],
    };

    /// <summary>
    /// The number labels of the faces, collected by Number while the button is built. Initialize
    /// writes the level number into all of them, so a label created without Number would stay
    /// blank.
    /// </summary>
    private readonly List<Label> _levelText = [];

    /// <summary>Builds the button of a level on the lobby's path.</summary>
    /// <param name="play">Called when the level is clicked. Null for all levels except the current one.</param>
    public static SceneObject Build(LevelButtonKind kind, Action? play = null)
    {
        var level = new LevelButton();
        // Kept in a variable because the press animation and the click handler belong on this face
        // alone, not on the halo and rim around it.
        var currentFace = level.Face(Bodies.Slab(SurfaceStyle.Sun, Round, 13), 88, SurfaceStyle.Sun.Text);
        if (play != null)
        {
            // Scales the face and not its parent, because the level's own clips already set the
            // scale of Current. This way the two animators don't overwrite each other.
            currentFace.Add(new Animator(PressAnimation) { Clock = Time.Unscaled });
            currentFace.Add(new OrreryButton { OnClicked = play });
        }

        return level.Build(
            Box.Sized(Spacing, Spacing),
            level.LockedFace(kind),
            new SceneObject(Current)
            {
                Box.Square(CurrentSide),
                new SceneObject("Halo") { Box.Square(248), new Shape(Bodies.Flat(Palette.Paper.Fade(0.3f))) },
                new SceneObject("Rim") { Box.Square(202), new Shape(Bodies.Flat(Palette.Paper)) },
                currentFace,
            },
            new SceneObject(Won)
            {
                Box.Square(Side),
                level.Face(
                    Bodies.Slab(SurfaceStyle.Colored(ShadePalette.Lagoon), Round, 9),
                    58,
                    ShadePalette.Lagoon.Text
                ),
                new SceneObject("Tick")
                {
                    Pill.Corner(44, -17, -17),
                    new Shape(Bodies.Flat(Palette.Paper)),
                    new SceneObject("Sign") { Box.Square(34), new Picture("tick", Palette.Leaf) },
                },
            }
        );
    }

    /// <summary>Builds the button of a level in the list of all levels, where each one can be started.</summary>
    public static SceneObject BuildTile(LevelButtonKind kind)
    {
        const float TileSide = 148;
        var level = new LevelButton();
        // Only Hard changes the locked face here, and Color adds dots below. The other kinds look
        // like a normal level.
        var tile = level.Build(
            Box.Square(TileSide),
            kind == LevelButtonKind.Hard
                ? Face(Locked, SurfaceStyle.Night, SurfaceStyle.Night.Text)
                : Face(Locked, SurfaceStyle.Porcelain, Palette.Ink),
            Face(Current, SurfaceStyle.Sun, SurfaceStyle.Sun.Text),
            Face(Won, SurfaceStyle.Colored(ShadePalette.Lagoon), ShadePalette.Lagoon.Text)
        );
        // Tiles show no tick, but they use the same state machine, whose Complete clip targets
        // Won/Tick. The empty object gives that track a target.
        tile.Find(Won)!.Add(new SceneObject("Tick"));
        if (kind == LevelButtonKind.Color)
        {
            // Added to the tile itself and not to a face, so the dots stay while the faces are
            // switched.
            tile.Add(ColorDots());
        }

        // The whole tile is clickable in every state. OnClick reads the level index at the time of
        // the click, so Initialize must have set it by then.
        tile.Add(new OrreryButton { OnClicked = level.OnClick });
        return tile;

        SceneObject Face(string name, SurfaceStyle style, SKColor text) =>
            new(name) { level.Face(Bodies.Slab(style, 48, 10), 50, text) };
    }

    private static SceneObject ColorDots()
    {
        var dots = new SceneObject("Colors")
        {
            Box.Sized(100, 12, Anchor.Bottom, 0, 24),
            new Stack { Spacing = 5 },
        };
        // A color added to MarkerColors appears here and also as a segment of the ring in
        // LockedFace.
        foreach (var color in ShadePalette.MarkerColors)
        {
            dots.Add(new SceneObject("Color") { Box.Square(12), new Shape(Bodies.Flat(color)) });
        }

        return dots;
    }

    private SceneObject Build(Box box, SceneObject locked, SceneObject current, SceneObject won)
    {
        // Current and won start transparent, so a new button shows its locked face before any
        // state has been set.
        current.Add(new Group { Alpha = 0 });
        won.Add(new Group { Alpha = 0 });
        // The Group and the Animator must be on the same object as this component, because
        // LevelButton gets them from there to hide the button and to change its state.
        return new("Level")
        {
            box,
            new Group(),
            new BitmapCache(),
            this,
            new SoundHelper(),
            new Animator(StateMachine) { Clock = Time.Unscaled },
            locked,
            current,
            won,
        };
    }

    /// <summary>
    /// Each case must return an object named Locked and create its label through Number. Normal and
    /// Emoji share the last case. The ring's bottom inset is 18 instead of 9 to leave out the
    /// disc's depth of 9.
    /// </summary>
    private SceneObject LockedFace(LevelButtonKind kind)
    {
        var disc = Bodies.Slab(SurfaceStyle.Porcelain, Round, 9);
        return kind switch
        {
            LevelButtonKind.Hard => new(Locked)
            {
                Box.Square(Side),
                Face(Bodies.Slab(SurfaceStyle.Night, 36, 9), 56, SurfaceStyle.Night.Text),
                Pill.Tag(Below(42), LocallyKeys.HARD, Mode.Hard.Tag, Mode.Hard.TagText),
            },
            LevelButtonKind.Color => new(Locked)
            {
                Box.Square(Side),
                Face(disc, 50, Palette.Ink),
                new SceneObject("Colors")
                {
                    Box.Stretch(9, 9, 9, 18),
                    new SegmentRing { Width = 9, Colors = ShadePalette.MarkerColors },
                },
            },
            LevelButtonKind.GiftMilestone => new(Locked)
            {
                Box.Square(Side),
                new Shape(disc),
                new SceneObject("Gift") { Box.Square(84, y: 4), new Picture("gift") },
                new SceneObject("Number")
                {
                    Below(42),
                    new Shape(Bodies.Flat(Palette.Paper)),
                    Number(TextStyles.Badge with { Fill = Palette.Ink }),
                    new Pill { Margin = 16 },
                },
            },
            _ => new(Locked) { Box.Square(Side), Face(disc, 56, Palette.Ink) },
        };
    }

    /// <summary>
    /// Centers the box 2 units below the parent's bottom edge, so it straddles the edge: a height
    /// of 42 reaches from 19 above to 23 below.
    /// </summary>
    private static Box Below(float height) => Box.Square(height, Anchor.Bottom with { Pivot = new(0.5f) }, 0, -2);

    /// <summary>
    /// The number's area ends above the slab's visible depth, which centers the text on the top
    /// surface rather than on the whole body.
    /// </summary>
    private SceneObject Face(Body body, float size, SKColor text) =>
        new("Face")
        {
            new Shape(body),
            new SceneObject("Number")
            {
                Box.Stretch(10, 0, 10, body.Depth),
                Number(TextStyles.Moves with { Size = size, Fill = text }),
            },
        };

    private Label Number(TextStyle style)
    {
        var number = new Label("", style);
        _levelText.Add(number);
        return number;
    }
}
