/*
 * Button that shows the state of the daily reward and hands it out. Build creates the button and
 * its tooltip, and UpdateGiftBoxUI copies the manager's state into them when called. A click first
 * tries to claim the reward; if that yields nothing, it toggles a tooltip that explains why. The
 * click itself does not refresh the picture or count.
 */
namespace Lexora.DailyGoals;

/// <summary>The gift for completing all daily goals. Shows whether it is locked, ready or collected.</summary>
public sealed class DailyGoalsGiftBox : Component
{
    private readonly SceneObject giftBoxOpen = new("Gift")
    {
        Box.Square(132, Anchor.Top, 0, -34),
        new Picture("gift fern"),
    };
    private readonly SceneObject giftBoxCollected = new("Taken")
    {
        Box.Square(112, Anchor.Top, 0, -42),
        new Shape(Bodies.Flat(Palette.Mint)),
        new SceneObject("Tick") { Box.Square(70), new Picture("tick", Palette.Leaf) },
    };
    private readonly Label count = new("", TextStyles.Title with { Size = 40 });
    private readonly Caption tip = new();
    /// <summary>
    /// Set by Build, because its target is the box of the button, which exists only after this
    /// component's parts have been placed in it.
    /// </summary>
    private TooltipController tooltip = null!;

    /// <summary>Builds the gift and its tooltip.</summary>
    /// <param name="title">The title above the gift, which the tooltip should not cover.</param>
    public static (SceneObject Gift, SceneObject Tip) Build(Box box, SceneObject title)
    {
        var gift = new DailyGoalsGiftBox();
        var button = Button.Build(
            box,
            SurfaceStyle.Porcelain,
            gift.OnGiftBoxClicked,
            gift.giftBoxOpen,
            gift.giftBoxCollected,
            new SceneObject("Count") { Box.Sized(150, 50, Anchor.Bottom, 0, 12), gift.count }
        );
        // Puts this component on the same object as the button, which is how Get<Button>() in
        // UpdateGiftBoxUI finds it.
        button.Add(gift);
        var words = new SceneObject("Text")
        {
            Box.Stretch(24, 4, 24, 4),
            new Label("", TextStyles.Paragraph with { Size = 40, Fill = Palette.Paper }),
            gift.tip,
        };
        gift.tooltip = new() { Target = button.Box, Obstacles = [title.Box] };
        // The tooltip is not a child of the gift, so the caller must add both objects to its tree.
        return (button, TooltipController.Build(Bubble.Build(Box.Sized(700, 108), Palette.Ink, words), gift.tooltip));
    }

    public void UpdateGiftBoxUI()
    {
        var manager = DailyGoalsManager.Instance;
        giftBoxOpen.Active = !manager.RewardClaimed;
        giftBoxCollected.Active = manager.RewardClaimed;
        count.Text = $"{manager.CompletedCount}/{manager.Tasks.Count}";
        // Highlights the button only while a reward is waiting to be claimed.
        Get<Button>()!.IsHighlighted = manager.CanClaimReward;
    }

    public void CloseTip() => tooltip.Close();

    private void OnGiftBoxClicked()
    {
        var manager = DailyGoalsManager.Instance;
        // A result above 0 is the number of hints won and goes to the reward window. Any other
        // result falls through to the tooltip.
        if (manager.ClaimReward() is > 0 and var hints)
        {
            DailyGoalsRewardWindow.Show(hints);
            return;
        }

        // Chosen on each click, before the tooltip toggles, because the same gift can be locked
        // earlier in the day and collected later.
        tip.Words = manager.RewardClaimed
            ? LocallyKeys.DAILY_GOAL_TOOLTIP_NEXTREWARD
            : LocallyKeys.DAILY_GOAL_TOOLTIP_GIFTINFO;
        tooltip.Toggle();
    }
}
