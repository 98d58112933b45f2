namespace Lexora.Shop;

/// <summary>Offers ad-free days.</summary>
public class NoAdsPopup : PopUp
{
    private const float HeadHeight = 420;

    private readonly SceneObject rewardsText = BuildPanel(Palette.Ice, 110, "", TextStyles.Title with { Size = 54 });
    private readonly SceneObject purchaseButton = PurchaseButton.Build(Box.Sized(820, 158), icon: "bag");
    private readonly SceneObject startOfAds = Paragraph.Build(820, "");
    private ShopItemConfig? item;

    protected NoAdsPopup() { }

    public static SceneObject Build() => new NoAdsPopup().Build([], []);

    public void Initialize(ShopItemConfig shopItemConfig)
    {
        item = shopItemConfig;
        IAPService.Instance.RetryConnection();
        var days = shopItemConfig.GetAmount(ShopRewardType.NoAds);
        rewardsText.Find<Caption>()!.SetTextByKey(LocallyKeys.REMOVE_ADS_DAYS, ("{X}", $"{days}"));
        var configs = ConfigController.Instance;
        var firstLevel = configs.GetConfig<AdsSettings>().GetFirstLevelWithAds(configs.GetConfig<GameplaySettings>());
        startOfAds.Active = SaveManager.CurrentLevel < firstLevel;
        startOfAds.Get<Caption>()!.SetTextByKey(LexoraKeys.ADS_START_AT_LEVEL, ("{X}", $"{firstLevel}"));
        purchaseButton
            .Get<PurchaseButton>()!
            .Initialize(shopItemConfig, PurchaseContext.Shop, onPurchaseFailed: null, _ => PurchaseSucceeded());
    }

    /// <summary>Declines the offer.</summary>
    public void ContinueWithAdsButtonClicked() => CloseClicked();

    protected static SceneObject BuildPanel(SKColor color, float height, string words, TextStyle style) =>
        new("Panel")
        {
            Box.Sized(820, height),
            new Shape(Bodies.Flat(color, 40)),
            Caption.Build(Box.Stretch(20, 0, 20, 0), words, style),
        };

    /// <param name="headerOverlays">Parts that are placed on the lower edge of the header.</param>
    /// <param name="extraRewards">Rows below the ad-free days.</param>
    protected SceneObject Build(SceneObject[] headerOverlays, SceneObject[] extraRewards) =>
        BuildTree(
            Card.Rows(
                HeadHeight + 60,
                28,
                [
                    Card.ExcludeFromLayout(
                        Card.Header(
                            Mode.Normal,
                            HeadHeight,
                            new SceneObject("Shield") { Box.Square(250), new Picture("no advert medal") }
                        )
                    ),
                    Card.CloseButton(ContinueWithAdsButtonClicked, SurfaceStyle.Porcelain),
                    .. headerOverlays.Select(Card.ExcludeFromLayout),
                    Caption.Build(Box.Sized(820, 100), LocallyKeys.REMOVE_ADS_TITLE, TextStyles.Title),
                    Paragraph.Build(700, LocallyKeys.REMOVE_ADS_DESC),
                    startOfAds,
                    rewardsText,
                    .. extraRewards,
                    purchaseButton,
                    TextButton.Build(
                        Box.Sized(820, 100),
                        LocallyKeys.CONTINUE_WITH_ADS_BTN,
                        ContinueWithAdsButtonClicked
                    ),
                ]
            )
        );

    protected virtual void PurchaseSucceeded()
    {
        Log.Info("Purchase succeeded");
        Disappear();
    }
}
