namespace Lexora.Shop;

/// <summary>Shop entry for ad-free days.</summary>
public sealed class NoAdsShopItem : Component
{
    private const float DaysHeight = 44;

    private readonly SceneObject rewardsText = new("Days")
    {
        Box.Square(DaysHeight, Anchor.Bottom with { Pivot = new(0.5f) }, 0, 4),
        new Shape(Bodies.Flat(Palette.Paper)),
        new Label("", TextStyles.Badge with { Size = 32, Fill = Palette.Ink }),
        new Caption(),
        new Pill { Margin = 14 },
    };
    private readonly SceneObject descriptionText = ShopOfferPanel.Text();

    /// <summary>Says when ads start, so that a new player doesn't pay for days that have none anyway.</summary>
    private readonly SceneObject startOfAds = ShopOfferPanel.Text();

    private readonly SceneObject purchaseButton = PurchaseButton.Build(Box.Sized(250, 120));

    private OffersCollection Offers => ConfigController.ConfigNullChecker(ref field);

    public static SceneObject Build()
    {
        var item = new NoAdsShopItem();
        var panel = ShopOfferPanel.Build(
            Palette.Ice,
            "",
            default,
            ShopOfferPanel.Title(LocallyKeys.SHOP_NO_ADS_TITLE),
            item.descriptionText,
            item.purchaseButton
        );
        var picture = panel.Find("Picture")!;
        picture.Add(
            new SceneObject("Shield")
            {
                Box.Square(94, Anchor.Top, 0, 18),
                new Picture("shield", ShadePalette.Sky.Dark),
            }
        );
        picture.Add(item.rewardsText);
        item.descriptionText.Parent!.Add(item.startOfAds);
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
        var days = $"{(int)Offers.NoAdsOfferTotalDays(shopItemConfig)}";
        rewardsText.Get<Caption>()!.SetTextByKey(LocallyKeys.NO_ADS_DAYS_REWARD, ("{X}", days));
        descriptionText.Get<Caption>()!.SetTextByKey(LocallyKeys.SHOP_NO_ADS_DESC, ("{X}", days));
        ShowStartOfAds();
    }

    private void ShowStartOfAds()
    {
        const float LineHeight = 44;
        var configs = ConfigController.Instance;
        var firstLevel = configs.GetConfig<AdsSettings>().GetFirstLevelWithAds(configs.GetConfig<GameplaySettings>());
        startOfAds.Active = SaveManager.CurrentLevel < firstLevel;
        startOfAds.Get<Caption>()!.SetTextByKey(LexoraKeys.ADS_FROM_LEVEL, ("{X}", $"{firstLevel}"));

        // Make room for the third line.
        var lines = startOfAds.Parent!.Box;
        lines.Size = lines.Size with { Y = ShopOfferPanel.LinesHeight + (startOfAds.Active ? LineHeight : 0) };
        descriptionText.Box.Position = new(0, startOfAds.Active ? LineHeight : 0);
    }
}
