namespace Lexora.Shop;

/// <summary>A product in the shop with its amount and price.</summary>
public abstract class ShopItemView : Component
{
    public const float Width = 290;
    public const float Height = 410;

    private static readonly Body Background = Bodies.Flat(Palette.Paper, 40) with { Border = new(4, Palette.Panel) };

    /// <summary>
    /// Texts of the tags, in the order of <see cref="ShopItemTag"/> without <see cref="ShopItemTag.None"/>.
    /// </summary>
    private static readonly string[] TagTexts =
    [
        LocallyKeys.POPULAR_SHOP_TAG,
        LocallyKeys.BEST_VALUE_SHOP_TAG,
        LocallyKeys.BEST_SIZE,
        LocallyKeys.SPECIAL_DEAL,
        LocallyKeys.WOW_OFFER_SHOP_TAG,
    ];

    private readonly SceneObject purchaseButton = PurchaseButton.Build(Box.Sized(250, 92, Anchor.Bottom, 0, 20));
    private readonly SceneObject rewardsText = Caption.Build(
        Box.Sized(250, 76, Anchor.Bottom, 0, 124),
        "",
        TextStyles.Title with
        {
            Size = 60,
        }
    );
    private readonly SceneObject tag = Pill.Tag(Box.Sized(0, 48, Anchor.Top with { Pivot = new(0.5f) }), "");
    private readonly RewardPile pile = new();

    protected abstract ShopRewardType Kind { get; }

    /// <summary>Key of the text that contains the amount.</summary>
    protected abstract string RewardKey { get; }

    public string ItemName { get; private set; } = "";

    protected GeneralSettings Sizes => ConfigController.ConfigNullChecker(ref field);

    public void Initialize(
        ShopItemConfig shopItemConfig,
        Action<ShopItemConfig> onPurchaseFailed,
        Action<ShopItemConfig> onPurchaseSucceeded
    )
    {
        ItemName = shopItemConfig.name;
        purchaseButton
            .Get<PurchaseButton>()!
            .Initialize(
                shopItemConfig,
                PurchaseContext.Shop,
                _ => onPurchaseFailed(shopItemConfig),
                _ => onPurchaseSucceeded(shopItemConfig)
            );
        if (shopItemConfig.GetAmount(Kind) is > 0 and var amount)
        {
            rewardsText.Get<Caption>()!.SetTextByKey(RewardKey, ("{X}", Locally.Number(amount)));
            pile.Show(Kind, GetPileSize(amount));
        }

        var tagText = TagTexts.ElementAtOrDefault((int)shopItemConfig.tag - 1);
        tag.Active = tagText != null;
        if (tagText != null)
        {
            tag.Get<Caption>()!.Words = tagText;
        }
    }

    /// <summary>Size of the <see cref="RewardPile"/> for an amount.</summary>
    protected abstract int GetPileSize(int amount);

    internal SceneObject Build(float x) =>
        new("Product")
        {
            Box.Sized(Width, Height, x: x),
            this,
            new Shape(Background),
            new SceneObject("Disc") { Box.Square(180, Anchor.Top, 0, -24), new Shape(Bodies.Flat(Palette.Butter)) },
            new SceneObject("Heap") { Box.Sized(260, 170, Anchor.Top, 0, -20), pile },
            rewardsText,
            purchaseButton,
            tag,
        };
}

/// <summary>A product that contains coins.</summary>
public sealed class CoinsShopItem : ShopItemView
{
    protected override ShopRewardType Kind => ShopRewardType.Coins;

    protected override string RewardKey => LocallyKeys.COINS_REWARD;

    protected override int GetPileSize(int amount) => Sizes.GetIndexByCoinsCount(amount);
}

/// <summary>A product that contains hints.</summary>
public sealed class HintsShopItem : ShopItemView
{
    protected override ShopRewardType Kind => ShopRewardType.Hints;

    protected override string RewardKey => LocallyKeys.HINTS_REWARD;

    protected override int GetPileSize(int amount) => Sizes.GetIndexByHintsCount(amount);
}
