using static Lexora.Engine.Condition;

namespace OrreryGames.PopUps;

/// <content>Builds the scene objects and animations of popups.</content>
public abstract partial class PopUp
{
    protected const string SHOW = "Show";
    protected const string APPEAR = "Appear";
    protected const string HIDE = "Hide";
    protected const string DISAPPEAR = "Disappear";

    /// <summary>
    /// Name of the scene object with everything except the dimmer. It is animated when the popup opens and closes.
    /// </summary>
    protected internal const string CONTENT = "Content";

    /// <summary>
    /// Name of the scene object with the content in front of the landscape, for popups that fill the screen.
    /// </summary>
    protected const string CANVAS = "Canvas";

    private const float HideTime = 0.18f;

    /// <summary>Duration of the opening animation in seconds.</summary>
    protected const float AppearTime = 0.28f;

    /// <summary>Seconds from the start of the opening animation until the content is fully opaque.</summary>
    protected const float FadeInTime = 0.4f * AppearTime;

    /// <summary>
    /// Opacity of the content before it appears. Greater than 0, so that the content's bitmaps are rendered in advance
    /// while another animation plays.
    /// </summary>
    private const float PrerenderAlpha = 0.004f;

    /// <summary>Default animations. Popups with additional animations reuse these states.</summary>
    protected static readonly AnimationStateMachine SharedClips = BuildOpenCloseClips(
        small: 0.92f,
        shift: new(0, -40),
        smaller: 0.96f
    );

    /// <summary>Animations without movement, for popups that fill the screen or point at a position on it.</summary>
    protected static readonly AnimationStateMachine FadeOnlyClips = BuildOpenCloseClips(
        small: 1,
        shift: Vector2.Zero,
        smaller: 1
    );

    /// <summary>
    /// Animations for popups that fill the screen: the landscape is shown at once, then the content fades in.
    /// </summary>
    protected static readonly AnimationStateMachine SceneryClips = BuildSceneryClips(delay: 0);

    /// <summary>Color of the dimmer behind the popup. If the color is transparent, the popup has no dimmer.</summary>
    protected virtual SKColor DimmerColor => Palette.Dim;

    /// <summary>The dimmer directly behind the popup.</summary>
    public Dimmer? Dimmer { get; private set; }

    protected virtual AnimationStateMachine Clips => SharedClips;

    /// <param name="delay">Seconds before the content appears, so that the landscape can be animated first.</param>
    /// <param name="speed">Returns the playback speed of the opening animation. 1 by default.</param>
    protected static AnimationStateMachine BuildSceneryClips(float delay, Func<float>? speed = null) =>
        BuildOpenCloseClips(small: 1, shift: Vector2.Zero, smaller: 1, coming: $"{CONTENT}/{CANVAS}", delay, speed);

    /// <summary>Builds the animation that shows the popup's content.</summary>
    /// <param name="delay">Seconds before the content appears.</param>
    protected static Clip BuildOpeningClip(float delay = 0) =>
        BuildOpeningClip(delay, small: 0.92f, shift: new(0, -40), CONTENT);

    private static Clip BuildOpeningClip(float delay, float small, Vector2 shift, string coming)
    {
        var length = delay + AppearTime;
        var start = delay / length;
        return new(length)
        {
            Track.Fade(delay > 0 ? PrerenderAlpha : 0, 1, start: start, end: (delay + FadeInTime) / length).On(coming),
            Track.Scale(small, 1, Ease.OutBack, start).On(CONTENT),
            Track.Move(shift, Vector2.Zero, Ease.OutBack, start).On(CONTENT),
            { 0, nameof(AppearSound) },
            { delay + FadeInTime, nameof(AcceptButtonClicks) },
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

    /// <summary>
    /// Builds the popup's scene object from its content, and adds the animations, the dimmer and the input handling.
    /// </summary>
    protected SceneObject BuildTree(params SceneObject[] parts)
    {
        var content = new SceneObject(CONTENT) { new BitmapCache { IsStretched = true } };
        foreach (var part in parts)
        {
            content.Add(part);
        }

        // Tutorials restrict the input to some objects. Exempt popups, so that they stay usable above a tutorial.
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
