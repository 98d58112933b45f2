/*
 * Lays out a shop row with three fixed product slots and fills it from a list shared by all rows.
 * The subclasses' Build methods pass a new section to the base Build, which creates the slot views
 * once and keeps them in views. Initialize can then run repeatedly, because it reuses those views
 * and switches slots, or the whole row, on and off.
 */
namespace Lexora.Shop;

/// <summary>A row of up to three products in the shop.</summary>
public abstract class ShopSection<TItem> : Component
    where TItem : ShopItemView, new()
{
    private const int MaxProducts = 3;
    private const float Spacing = 20;

    private readonly List<TItem> views = [];

    /// <summary>Shows the products of one row.</summary>
    /// <param name="configs">The products of all rows.</param>
    /// <param name="sectionIndex">The row, from 0.</param>
    public void Initialize(
        IReadOnlyList<ShopItemConfig> configs,
        int sectionIndex,
        Action<ShopItemConfig> onPurchaseFailed,
        Action<ShopItemConfig> onPurchaseSucceeded
    )
    {
        // With five products, row 1 starts at 3: two slots show products 3 and 4, and the last is
        // hidden. Row 2 would start at 6, so the whole row is hidden.
        var first = Math.Max(0, sectionIndex) * MaxProducts;
        foreach (var (index, view) in views.Index())
        {
            var config = configs.ElementAtOrDefault(first + index);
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
        var row = new SceneObject("Shelf")
        {
            Box.Sized(MaxProducts * (ShopItemView.Width + Spacing) - Spacing, ShopItemView.Height),
            section,
        };
        for (var index = 0; index < MaxProducts; index++)
        {
            var view = new TItem();
            section.views.Add(view);
            // The offsets are -1, 0 and 1 steps from the center. The subtracted 1 is the middle
            // index of three slots and must change together with MaxProducts.
            row.Add(RightToLeftMirror.AddTo(view.Build((index - 1) * (ShopItemView.Width + Spacing))));
        }

        return row;
    }
}

/// <summary>A row of coin products.</summary>
public sealed class ShopCoinSection : ShopSection<CoinsShopItem>
{
    public static SceneObject Build() => Build(new ShopCoinSection());
}

/// <summary>A row of hint products.</summary>
public sealed class ShopHintSection : ShopSection<HintsShopItem>
{
    public static SceneObject Build() => Build(new ShopHintSection());
}
