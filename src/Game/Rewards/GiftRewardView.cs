namespace Lexora.UI;

/// <summary>Shows the icon and amount of a reward.</summary>
public sealed class GiftRewardView : Component
{
    public required IReadOnlyList<Picture> images { get; init; }

    public required VexMultipleTextLocally amountText { get; init; }

    /// <summary>Prefix of the amount, such as "+".</summary>
    public string Sign { get; init; } = "";

    /// <summary>Builds the view with the amount below the icon, or next to it.</summary>
    /// <param name="size">Width and height of the icon.</param>
    /// <param name="reward">The reward, or null if <see cref="Initialize"/> is called later.</param>
    public static SceneObject Build(
        Box box,
        float size,
        Reward? reward = null,
        bool isHorizontal = false,
        string sign = ""
    )
    {
        var picture = new Picture();
        var amount = Caption.Build(
            Box.Square(0),
            "",
            TextStyles.Title with
            {
                Size = MathF.Round((isHorizontal ? 0.9f : 0.5f) * size),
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
        if (isHorizontal)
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
            new Stack { IsVertical = true, Spacing = 0.1f * size },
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
