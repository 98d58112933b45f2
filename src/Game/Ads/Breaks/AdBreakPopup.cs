using static Lexora.Engine.Condition;

namespace Lexora.Popups;

/// <summary>Announces an ad break.</summary>
public sealed class AdBreakPopup : PopUp
{
    private const float HideTime = 0.2f;

    /// <summary>
    /// Animations of the card. They need their own state machine, because "Show" is a trigger here, but a bool in the
    /// popup's state machine.
    /// </summary>
    private static readonly AnimationStateMachine CardClips = new()
    {
        Triggers = [SHOW, HIDE],
        States =
        [
            new("Waiting"),
            new("Shown")
            {
                When = { On(SHOW) },
                Clip = new(0.25f) { Track.Rotate(-4, 0, Ease.OutBack) },
            },
            new("Gone")
            {
                When = { On(HIDE) },
                Clip = new(HideTime) { Track.Scale(1, 0.9f) },
            },
        ],
    };

    private readonly Animator animator = new(CardClips) { Clock = Time.Unscaled };

    // Ignore the Escape key, because the player can't close the announcement.
    public override bool UseSystemBackButton => false;

    public static SceneObject Build()
    {
        var popUp = new AdBreakPopup();
        var card = Card.Build(
            Box.Sized(620, 330),
            new("Film") { Box.Square(108, Anchor.Top, 0, -48), new Picture("advert", Mode.Normal.Accent) },
            Caption.Build(Box.Sized(540, 90, Anchor.Bottom, 0, 60), LocallyKeys.AD_BREAK, TextStyles.Moves)
        );
        card.Add(popUp.animator);
        return popUp.BuildTree(card);
    }

    public void Show() => animator.Trigger(SHOW);

    public void Hide()
    {
        animator.Reset(SHOW);
        animator.Trigger(HIDE);
        Tween.Delay(HideTime, Closed, this);
    }
}
