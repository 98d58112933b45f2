namespace Lexora.Shop;

/// <summary>A shelf of the shop with up to three products.</summary>
public abstract class ShopSection<TItem> : Component
    where TItem : ShopItemView, new()
{
    private const int Places = 3;
    private const float Spacing = 20;

    private readonly List<TItem> views = [];

    /// <param name="configs">All that the shop has of this kind, of which each shelf takes its part.</param>
    public void Initialize(
        IReadOnlyList<ShopItemConfig> configs,
        int sectionIndex,
        Action<ShopItemConfig> onPurchaseFailed,
        Action<ShopItemConfig> onPurchaseSucceeded
    )
    {
        var first = Math.Max(0, sectionIndex) * Places;
        foreach (var (place, view) in views.Index())
        {
            var config = configs.ElementAtOrDefault(first + place);
            view.Object.Active = config != null;
            if (config != null)
            {
                view.Initialize(config, onPurchaseFailed, onPurchaseSucceeded);
            }
        }

        Object.Active = configs.Count > first;
    }

    protected static SceneObject Build(ShopSection<TItem> section)
    {
        var shelf = new SceneObject("Shelf")
        {
            Box.Sized(Places * (ShopItemView.Width + Spacing) - Spacing, ShopItemView.Height),
            section,
        };
        for (var place = 0; place < Places; place++)
        {
            var view = new TItem();
            section.views.Add(view);
            shelf.Add(view.Build((place - 1) * (ShopItemView.Width + Spacing)));
        }

        return shelf;
    }
}

/// <summary>A shelf of coins.</summary>
public sealed class ShopCoinSection : ShopSection<CoinsShopItem>
{
    public static SceneObject Build() => Build(new ShopCoinSection());
}

/// <summary>A shelf of hints.</summary>
public sealed class ShopHintSection : ShopSection<HintsShopItem>
{
    public static SceneObject Build() => Build(new ShopHintSection());
}
