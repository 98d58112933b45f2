namespace Lexora.UI;

/// <summary>Shows one reward of a gift: its picture and how much there is of it.</summary>
public sealed class GiftRewardView : Component
{
    public required IReadOnlyList<Picture> images { get; init; }

    public required VexMultipleTextLocally amountText { get; init; }

    /// <summary>Stands before the amount, as in "+3".</summary>
    public string Sign { get; init; } = "";

    /// <summary>The picture in this size, with the amount below it or beside it.</summary>
    /// <param name="reward">None for one that <see cref="Initialize"/> tells later.</param>
    public static SceneObject Build(Box box, float size, Reward? reward = null, bool isBeside = false, string sign = "")
    {
        var picture = new Picture();
        var amount = Caption.Build(
            Box.Square(0),
            "",
            TextStyles.Title with
            {
                Size = MathF.Round((isBeside ? 0.9f : 0.5f) * size),
            }
        );
        var view = new GiftRewardView
        {
            images = [picture],
            amountText = new() { Texts = [amount.Get<Caption>()!] },
            Sign = sign,
        };
        var icon = new SceneObject("Picture") { Box.Square(size), picture };
        view.Initialize(reward);
        if (isBeside)
        {
            return new("Reward")
            {
                box,
                view,
                new Line { Text = amount, Spacing = 0.2f * size },
                icon,
                amount,
            };
        }

        amount.Box.Size = new(2 * size, 0.55f * size);
        return new("Reward")
        {
            box,
            view,
            new Stack { Vertical = true, Spacing = 0.1f * size },
            icon,
            amount,
        };
    }

    public void Initialize(Reward? reward)
    {
        if (reward == null)
        {
            return;
        }

        var icon = RewardIconFactory.GetIconForReward(reward.type);
        foreach (var image in images)
        {
            image.Name = icon;
        }

        amountText.SetTextByValue(Sign + RewardKind.Of(reward.type).FormatAmount(reward.amount));
    }
}
