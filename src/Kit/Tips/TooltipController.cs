/*
 * Drives the visibility of a speech bubble through a two-state animator, where one flag chooses
 * between a faded-out and a faded-in state. Build puts the controller and its animator on the
 * bubble's own object, which lets SetVisible find the Bubble there. Opening, closing and toggling
 * all go through SetVisible, which places the bubble before it sets the flag.
 */
using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <summary>Shows and hides a bubble that explains an object.</summary>
public sealed class TooltipController : Component
{
    private const string SHOW = "Show";
    private const string Hidden = "Hidden";
    private const string Shown = "Shown";

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [SHOW],
        States =
        [
            new(Hidden)
            {
                When = { IfNot(SHOW) },
                Blend = 0.18f,
                Clip = new(0) { Track.Fade(0, 0) },
            },
            new(Shown)
            {
                When = { If(SHOW) },
                Clip = new(0.3f) { Track.Fade(0, 1, end: 0.25f), Track.Scale(0.8f, 1, Ease.OutBack) },
            },
        ],
    };

    private readonly Animator animator = new(StateMachine) { Clock = Time.Unscaled };

    /// <summary>Buttons that close the bubble.</summary>
    public List<OrreryButton> closeButtons { get; init; } = [];

    /// <summary>The object that the bubble points at.</summary>
    public required Box Target { get; init; }

    /// <summary>Objects that the bubble should not cover.</summary>
    public IReadOnlyList<Box> Obstacles { get; init; } = [];

    /// <summary>
    /// Holds the last requested state, so it changes at once while the fade may still be running.
    /// </summary>
    public bool IsVisible { get; private set; }

    /// <param name="bubble">The tooltip's speech bubble, built by <see cref="Bubble.Build"/>.</param>
    public static SceneObject Build(SceneObject bubble, TooltipController controller)
    {
        bubble.Add(controller);
        bubble.Add(controller.animator);
        return bubble;
    }

    public void Open() => SetVisible(true, instant: false);

    public void Close() => SetVisible(false, instant: false);

    public void Toggle() => SetVisible(!IsVisible, instant: false);

    public void SetVisible(bool visible, bool instant)
    {
        IsVisible = visible;
        if (visible)
        {
            // The areas are read only here, so a target that moves while the bubble is open needs
            // another call to be followed.
            Get<Bubble>()!.PointAt(Target.CanvasRect, [.. Obstacles.Select(static other => other.CanvasRect)]);
        }

        animator.Set(SHOW, visible);
        if (instant)
        {
            // The flag is set as well, because the states' conditions depend on it and would
            // otherwise contradict the state played here.
            animator.Play(visible ? Shown : Hidden, 1);
        }
    }

    protected override void OnCreated() => SetVisible(false, instant: true);

    /// <summary>
    /// Subscribes just the buttons in the list at this moment; one added later has no effect until
    /// the next enabling.
    /// </summary>
    protected override void OnEnabled() => closeButtons.ForEach(button => button.OnClicked += Close);

    protected override void OnDisabled() => closeButtons.ForEach(button => button.OnClicked -= Close);
}
