/*
 * Builds a marker's scene objects, animates them and reacts to the pointer. Build creates the tree
 * whose object names the animation tracks refer to, and UpdateAppearance repaints it from the
 * marker's words and completion state. A click goes to MarkersManager, which handles the
 * selection. Press feedback scales the marker's own box while the animator scales the "Pot" child,
 * so the two don't overwrite each other.
 */
using static Lexora.Engine.Condition;

namespace Lexora.Managers;

/// <content>Appearance and animations: a paint pot with one segment for each word of a row.</content>
public sealed partial class Marker : IPointerDown, IPointerUp, IPointerClick, IPointerCancel, IPointerHover
{
    private const string WaveTrigger = "Wave";
    private const string CompleteTrigger = "Complete";
    private const string IdleTrigger = "Idle";
    private const string SelectedBool = "Selected";

    /// <summary>
    /// Diameter of the selected marker. The other markers are scaled down to <see cref="UnselectedScale"/>.
    /// </summary>
    private const float Size = 104;
    /// <summary>
    /// About 0.83, which shows the 104 wide pot at a diameter of 86.
    /// </summary>
    private const float UnselectedScale = 86 / Size;
    private const float RimWidth = 10;

    /// <summary>
    /// The tracks find their targets by the paths "Pot" and "Pot/Rim", so renaming those objects in
    /// Build means changing them here too. Wave and Complete start and end at the unselected scale
    /// and then pass to Idle by themselves.
    /// </summary>
    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [SelectedBool],
        Triggers = [WaveTrigger, CompleteTrigger, IdleTrigger],
        States =
        [
            new State("Idle") { When = { On(IdleTrigger), IfNot(SelectedBool) }, Blend = 0.15f },
            new State("Selected")
            {
                When = { If(SelectedBool) },
                Clip = new(0.25f)
                {
                    Track.Scale(UnselectedScale, 1, Ease.OutBack).On("Pot"),
                    Track.Fade(0, 1, end: 0.5f).On("Pot/Rim"),
                },
            },
            new State("Wave")
            {
                When = { On(WaveTrigger) },
                Clip = new(0.35f)
                {
                    Track.Keyframes(Channel.Scale, (0, UnselectedScale), (0.4f, 1), (1, UnselectedScale)).On("Pot"),
                },
                Next = "Idle",
            },
            new State("Complete")
            {
                When = { On(CompleteTrigger) },
                Clip = new(0.4f)
                {
                    Track
                        .Keyframes(Channel.Scale, (0, UnselectedScale), (0.35f, 1.12f), (1, UnselectedScale))
                        .On("Pot"),
                },
                Next = "Idle",
                Blend = 0.1f,
            },
        ],
    };

    private readonly Shape paint = new();
    private readonly SegmentRing words = new() { Width = 0.19f * Size / 2 };
    private readonly Picture stamp = new();
    private readonly Picture tick = new() { Name = "tick" };
    private readonly Shape rim = new();

    /// <summary>
    /// Looked up on first use, because Build creates the marker before the animator that sits next
    /// to it.
    /// </summary>
    private Animator Animator => field ??= Get<Animator>()!;

    private HoverEffect HoverEffect => field ??= new(this);

    bool IPointerHover.ShowsHand => IsInteractable;

    /// <summary>
    /// The marker comes first because its own shapes are placed into the tree. The rim starts with
    /// alpha 0 and is faded in by the Selected clip.
    /// </summary>
    internal static SceneObject Build(int colorIndex)
    {
        var marker = new Marker { TargetColorIndex = colorIndex };
        var pot = new SceneObject("Pot")
        {
            Box.Square(Size),
            new SceneObject("Rim")
            {
                Box.Square(Size + 2 * RimWidth),
                new Group { Alpha = 0 },
                marker.rim,
            },
            new SceneObject("Paint") { Box.Stretch(bottom: -4), marker.paint },
            new SceneObject("Words") { Box.Square(0.77f * Size), marker.words },
            new SceneObject("Stamp") { Box.Square(0.4f * Size), marker.stamp },
            new SceneObject("Done") { Box.Square(0.7f * Size), marker.tick },
        };
        // Matches the scale at which the clips begin, so an unselected marker has the right size
        // before any clip has played.
        pot.Box.Scale = new(UnselectedScale);
        return new($"Marker {colorIndex}") { Box.Square(0), marker, new Animator(StateMachine), pot };
    }

    public void PlayWaveAnimation() => Animator.Trigger(WaveTrigger);

    public void OnPointerDown(PointerEvent press) => Press(0.92f, 0.06f, Ease.Out);

    public void OnPointerUp(PointerEvent release) => Press(1, 0.12f, Ease.OutBack);

    public void OnPointerCancel() => Press(1, 0.12f, Ease.OutBack);

    public void OnPointerEnter() => HoverEffect.Show(IsInteractable && Object.Stage!.Pointer.ShowsHoverOn(Object));

    public void OnPointerExit() => HoverEffect.Show(false);

    public void OnPointerClick(PointerEvent press)
    {
        // False for a completed marker and for one whose row of words is full, so clicks on these
        // do nothing.
        if (IsInteractable)
        {
            MarkersManager.Instance.SelectMarker(this);
        }
    }

    protected override void OnDisabled() => HoverEffect.Reset();

    private void Press(float to, float time, Ease ease)
    {
        // Ends a press animation that is still running, since two tweens would both set the scale.
        // The new one starts from the scale reached so far: a release at 0.95 grows from 0.95 to 1
        // without a jump.
        Tween.Kill(this);
        var from = Box.Scale.X;
        Tween.Run(this, time, t => Box.Scale = new(from + (to - from) * t), ease);
    }

    /// <summary>
    /// Must be called after each change to the painted words or to IsCompleted, as the shapes don't
    /// follow these by themselves.
    /// </summary>
    private void UpdateAppearance()
    {
        var color = MarkersManager.Instance.GetCategoryColorInfo(this, GetCategory()).color;
        var shades = new ColorShades(color.GetColorByType(ColorType.Medium));
        // A completed pot is mixed with 10% black. The other shapes keep the plain shades.
        paint.Body = Bodies.Pot(IsCompleted ? new(shades.Medium.Mix(SKColors.Black, 0.1f)) : shades);
        rim.Body = Bodies.Flat(Palette.Paper) with { Glow = new(0, 11, shades.Medium.Fade(0.7f)) };
        stamp.Name = ColorSymbols.Of(TargetColorIndex);
        stamp.Tint = shades.Text;
        tick.Tint = shades.Text;
        // The tick replaces the word segments and the stamp, so completion switches all three
        // together.
        tick.Object.Active = IsCompleted;
        words.Object.Active = !IsCompleted;
        stamp.Object.Active = !IsCompleted;
        // One color per column of the grid. With 4 columns and 2 painted words, the first two
        // segments get the text color and the last two a faint white.
        words.Colors =
        [
            .. Enumerable
                .Range(0, MaxSelectedWords)
                .Select(word => word < TotalSelectedWords ? shades.Text : SKColors.White.Fade(0.55f)),
        ];
    }
}
