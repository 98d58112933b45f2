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

    /// <summary>Whether it keeps dark what lies below it, between another popup and the answer that follows.</summary>
    private bool keepsDark;

    public override bool UseSystemBackButton => false;

    internal override bool CanDim => keepsDark;

    protected override AnimationPlan Clips => Plan;

    public static SceneObject Build() =>
        new LoadingPopup().With(Card.Build(Box.Sized(440, 380), WaitingTiles.Build(99)));

    /// <param name="autoClose">Whether it goes by itself, after this many seconds.</param>
    public void Initialize(bool autoClose, float delay)
    {
        if (autoClose)
        {
            Tween.Delay(delay, ClosePopup, this);
        }
    }

    public void KeepDark()
    {
        keepsDark = true;
        Dusk.Follow();
    }

    public void ClosePopup()
    {
        if (isSeen || keepsDark)
        {
            Close();
            return;
        }

        VirtualClosed();
        Closed();
    }

    protected override void OnEnabled()
    {
        isSeen = keepsDark = false;
        base.OnEnabled();
    }

    private static Clip Waiting()
    {
        var clip = Coming(Patience);
        clip.Add(Patience, nameof(Seen));
        return clip;
    }

    private void Seen() => isSeen = true;
}
