namespace Lexora.Shop;

/// <summary>Shows the rewards of a shop item, each with its icon and amount.</summary>
public static class PurchasedGoods
{
    /// <summary>Fills a row built by <see cref="BuildRow"/>.</summary>
    /// <param name="isFaint">
    /// Whether to show only faded icons without amounts, for rewards that the player didn't get.
    /// </param>
    public static void Show(SceneObject row, IPurchasableItem item, bool isFaint = false)
    {
        foreach (var old in row.Children.ToList())
        {
            old.DestroyNow();
        }

        // Shrink the icons so that three fit side by side.
        var height = item.Rewards.Count > 2 ? 90 : 130;
        foreach (var reward in item.Rewards)
        {
            row.Add(Build(reward, height, isFaint));
        }

        row.Get<Line>()!.Arrange();
    }

    public static SceneObject BuildRow() =>
        new("Goods")
        {
            Box.Sized(700, 130),
            new Line { Spacing = 24 },
        };

    /// <param name="sign">Prefix of a plain number, for example "+" for "+3".</param>
    public static void WriteAmount(SceneObject text, ShopRewardConfig reward, string sign = "") =>
        text.Get<Caption>()!
            .SetTextByKey(
                ShopRewardKind.Of(reward.type).TextKey ?? $"{sign}{{X}}",
                ("{X}", Locally.Number(reward.value))
            );

    /// <summary>The amount of the item's first reward of this type, or 0 if it has none.</summary>
    public static int GetAmount(this IPurchasableItem item, ShopRewardType type) =>
        item.Rewards.FirstOrDefault(reward => reward.type == type)?.value ?? 0;

    private static SceneObject Build(ShopRewardConfig reward, float height, bool isFaint)
    {
        var picture = new SceneObject("Picture")
        {
            Box.Square(0.7f * height),
            new Picture(RewardIconFactory.GetIconForReward(reward.type)),
        };
        var panel = new SceneObject("Reward")
        {
            Box.Sized(0, height),
            new Shape(Bodies.Flat(isFaint ? Palette.Panel : Palette.Butter, 40)),
            new Line
            {
                Spacing = 0.12f * height,
                Padding = new(0.22f * height, 0, 0.25f * height, 0),
                FitsContent = true,
            },
            picture,
        };
        if (isFaint)
        {
            picture.Add(new Group { Alpha = 0.5f });
            return panel;
        }

        var text = Caption.Build(Box.Sized(0, height), "", TextStyles.Title with { Size = 0.47f * height });
        text.Add(new VexTextCustomPreferredWidth());
        WriteAmount(text, reward, sign: "+");
        panel.Add(text);
        return panel;
    }
}
