using static Lexora.Engine.Condition;

namespace OrreryGames.PopUps;

/// <content>How popups are put together, and how they come and go.</content>
public abstract partial class PopUp
{
    protected const string SHOW = "Show";
    protected const string APPEAR = "Appear";
    protected const string HIDE = "Hide";
    protected const string DISAPPEAR = "Disappear";

    /// <summary>The part that comes and goes: all but the dimmer.</summary>
    protected const string CONTENT = "Content";

    /// <summary>What stands in the scenery of a popup that fills the screen.</summary>
    protected const string CANVAS = "Canvas";

    private const float HideTime = 0.18f;
    private const float AppearTime = 0.28f;

    /// <summary>So faint that nobody sees it, and yet drawn: while something else is shown, the pictures of what comes are made.</summary>
    private const float PrerenderAlpha = 0.004f;

    /// <summary>The clips of most popups. One with more to show takes these states and adds its own.</summary>
    protected static readonly AnimationStateMachine SharedClips = BuildOpenCloseClips(
        small: 0.92f,
        shift: new(0, -40),
        smaller: 0.96f
    );

    /// <summary>The clips of what fills the screen or points at a place on it: nothing of it may move.</summary>
    protected static readonly AnimationStateMachine FadeOnlyClips = BuildOpenCloseClips(
        small: 1,
        shift: Vector2.Zero,
        smaller: 1
    );

    /// <summary>The clips of what opens a chapter: its scenery is there at once, and what stands in it comes.</summary>
    protected static readonly AnimationStateMachine SceneryClips = BuildSceneryClips(delay: 0);

    /// <summary>What lies over the game behind the popup; transparent for nothing.</summary>
    protected virtual SKColor DimmerColor => Palette.Dim;

    /// <summary>What is seen of the dimmer.</summary>
    public Dimmer? Dimmer { get; private set; }

    protected virtual AnimationStateMachine Clips => SharedClips;

    /// <param name="delay">Seconds for what goes on in the scenery before the rest comes.</param>
    /// <param name="speed">The pace at which it comes; 1 by default.</param>
    protected static AnimationStateMachine BuildSceneryClips(float delay, Func<float>? speed = null) =>
        BuildOpenCloseClips(small: 1, shift: Vector2.Zero, smaller: 1, coming: $"{CONTENT}/{CANVAS}", delay, speed);

    /// <summary>The clip in which the content comes.</summary>
    /// <param name="delay">Seconds for what is shown before it.</param>
    protected static Clip BuildOpeningClip(float delay = 0) =>
        BuildOpeningClip(delay, small: 0.92f, shift: new(0, -40), CONTENT);

    private static Clip BuildOpeningClip(float delay, float small, Vector2 shift, string coming)
    {
        var length = delay + AppearTime;
        var start = delay / length;
        return new(length)
        {
            Track.Fade(delay > 0 ? PrerenderAlpha : 0, 1, start: start, end: start + 0.4f * (1 - start)).On(coming),
            Track.Scale(small, 1, Ease.OutBack, start).On(CONTENT),
            Track.Move(shift, Vector2.Zero, Ease.OutBack, start).On(CONTENT),
            { 0, nameof(AppearSound) },
            { length, nameof(Opened) },
        };
    }

    private static AnimationStateMachine BuildOpenCloseClips(
        float small,
        Vector2 shift,
        float smaller,
        string coming = CONTENT,
        float delay = 0,
        Func<float>? speed = null
    ) =>
        new()
        {
            Bools = [SHOW],
            Triggers = [APPEAR, HIDE, DISAPPEAR],
            States =
            [
                new("Hidden") { Clip = new(0) { Track.Fade(0, 0).On(CONTENT) } },
                new(APPEAR)
                {
                    When = { On(APPEAR) },
                    Speed = speed,
                    Clip = BuildOpeningClip(delay, small, shift, coming),
                    Next = "Shown",
                },
                new("Shown"),
                new(DISAPPEAR)
                {
                    When = { On(DISAPPEAR) },
                    Blend = 0.05f,
                    Clip = new(HideTime)
                    {
                        Track.Fade(1, 0).On(CONTENT),
                        Track.Scale(1, smaller).On(CONTENT),
                        { 0, nameof(HideSound) },
                        { HideTime / 2, nameof(VirtualClosed) },
                        { HideTime, nameof(Closed) },
                    },
                },
            ],
        };

    /// <summary>The popup as a tree, with all that it needs besides its content.</summary>
    protected SceneObject BuildTree(params SceneObject[] parts)
    {
        var content = new SceneObject(CONTENT) { new BitmapCache { IsStretched = true } };
        foreach (var part in parts)
        {
            content.Add(part);
        }

        // A lesson leads the hand on the board; what opens over it is answered as ever.
        var tree = new SceneObject(GetType().Name)
        {
            new Group { IgnoresRestriction = true },
            this,
            new Animator(Clips) { Clock = Time.Unscaled },
            new SystemBackHandler(),
        };
        if (DimmerColor.Alpha > 0)
        {
            Dimmer = new() { Color = DimmerColor };
            tree.Add(new SceneObject("Black_Overlay") { Dimmer, Dimmer.Shape, Dimmer.Animator });
        }

        tree.Add(content);
        return tree;
    }
}
