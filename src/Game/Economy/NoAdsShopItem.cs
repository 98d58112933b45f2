namespace Lexora.Shop;

/// <summary>Shop entry for ad-free days.</summary>
public sealed class NoAdsShopItem : Component
{
    private readonly SceneObject rewardsText = ShopOfferPanel.Title(LocallyKeys.SHOP_NO_ADS_TITLE);
    private readonly SceneObject descriptionText = ShopOfferPanel.Text();
    private readonly SceneObject purchaseButton = PurchaseButton.Build(Box.Sized(250, 120));

    private OffersCollection Offers => ConfigController.ConfigNullChecker(ref field);

    public static SceneObject Build()
    {
        var item = new NoAdsShopItem();
        var panel = ShopOfferPanel.Build(
            Palette.Ice,
            "shield",
            ShadePalette.Sky.Dark,
            item.rewardsText,
            item.descriptionText,
            item.purchaseButton
        );
        panel.Add(item);
        return panel;
    }

    public void Initialize(
        ShopItemConfig shopItemConfig,
        Action<ShopItemConfig> onPurchaseFailed,
        Action<ShopItemConfig> onPurchaseSucceeded
    )
    {
        purchaseButton
            .Get<PurchaseButton>()!
            .Initialize(
                shopItemConfig,
                PurchaseContext.Shop,
                _ => onPurchaseFailed(shopItemConfig),
                _ => onPurchaseSucceeded(shopItemConfig)
            );
        descriptionText
            .Get<Caption>()!
            .SetTextByKey(LocallyKeys.SHOP_NO_ADS_DESC, ("{X}", $"{(int)Offers.NoAdsOfferTotalDays(shopItemConfig)}"));
    }
}
