using static Lexora.Engine.Condition;

namespace Lexora.Popups;

/// <summary>Blocks input while something is loading. Becomes visible only after a short delay.</summary>
public sealed class LoadingPopup : PopUp
{
    private const float ShowDelay = 0.3f;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = SharedClips.Bools,
        Triggers = SharedClips.Triggers,
        States =
        [
            .. SharedClips.States.Select(static state =>
                state.Name == APPEAR
                    ? new State(APPEAR)
                    {
                        When = { On(APPEAR) },
                        Clip = Waiting(),
                        Next = state.Next,
                    }
                    : state
            ),
        ],
    };

    private bool isSeen;

    /// <summary>Whether to keep the game dimmed between two popups while waiting for the second one.</summary>
    private bool keepsDimmer;

    public override bool UseSystemBackButton => false;

    internal override bool UsesDimmer => keepsDimmer;

    protected override AnimationStateMachine Clips => StateMachine;

    public static SceneObject Build() =>
        new LoadingPopup().BuildTree(Card.Build(Box.Sized(440, 380), LoadingSpinner.Build(99)));

    /// <param name="autoClose">Whether the popup closes itself after <paramref name="delay"/> seconds.</param>
    public void Initialize(bool autoClose, float delay)
    {
        if (autoClose)
        {
            Tween.Delay(delay, ClosePopup, this);
        }
    }

    public void KeepDimmer()
    {
        keepsDimmer = true;
        DimmerController.Refresh();
    }

    public void ClosePopup()
    {
        if (isSeen || keepsDimmer)
        {
            Close();
            return;
        }

        VirtualClosed();
        Closed();
    }

    protected override void OnEnabled()
    {
        isSeen = keepsDimmer = false;
        base.OnEnabled();
    }

    private static Clip Waiting()
    {
        var clip = BuildOpeningClip(ShowDelay);
        clip.Add(ShowDelay, nameof(MarkAsSeen));
        return clip;
    }

    private void MarkAsSeen() => isSeen = true;
}
