using static Lexora.Engine.Condition;

namespace Lexora.Popups;

/// <summary>Holds the player back while something has to be brought. It is seen only when that takes a while.</summary>
public sealed class LoadingPopup : PopUp
{
    private const float Patience = 0.3f;

    private static readonly AnimationPlan Plan = new()
    {
        Bools = SharedClips.Bools,
        Triggers = SharedClips.Triggers,
        States =
        [
            .. SharedClips.States.Select(static state =>
                state.Name == APPEAR ? new State(APPEAR) { When = { On(APPEAR) }, Clip = Waiting(), Next = state.Next } : state),
        ],
    };

    private bool isSeen;

    public override bool UseSystemBackButton => false;

    protected override SKColor Dimmer => SKColors.Transparent;

    protected override AnimationPlan Clips => Plan;

    public static SceneObject Build() => new LoadingPopup().With(Card.Build(Box.Sized(440, 380), WaitingTiles.Build(99)));

    /// <param name="autoClose">Whether it goes by itself, after this many seconds.</param>
    public void Initialize(bool autoClose, float delay)
    {
        if (autoClose)
        {
            Tween.Delay(delay, ClosePopup, this);
        }
    }

    public void ClosePopup()
    {
        if (isSeen)
        {
            Close();
            return;
        }

        VirtualClosed();
        Closed();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        isSeen = false;
    }

    private static Clip Waiting()
    {
        var clip = Coming(Patience);
        clip.Add(Patience, nameof(Seen));
        return clip;
    }

    private void Seen() => isSeen = true;
}
