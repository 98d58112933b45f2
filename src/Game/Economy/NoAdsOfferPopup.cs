namespace Lexora.Shop;

/// <summary>Offers ad-free days with bonus days to players whose purchased ad-free time has just run out.</summary>
public sealed class NoAdsOfferPopup : NoAdsPopup
{
    private readonly VexCountdownTimer countdownTimer = new();
    private readonly SceneObject offerRewardsText = BuildPanel(
        Palette.Mint,
        90,
        "",
        TextStyles.Title with
        {
            Size = 42,
            Fill = Palette.LeafText,
        }
    );

    [Unused]
    public event Action<NoAdsOfferPopup>? OnPurchased;

    public static new SceneObject Build()
    {
        var popUp = new NoAdsOfferPopup();
        var timeLeft = new SceneObject("Time left")
        {
            Box.Sized(300, 60, Anchor.Top with { Pivot = new(0.5f) }, 0, -420),
            new Shape(Bodies.Flat(Palette.Berry)),
            TimeLeft.Build(Box.Sized(300, 60), popUp.countdownTimer, 36, SKColors.White),
        };
        return popUp.Build([timeLeft], [popUp.offerRewardsText]);
    }

    /// <param name="offerDuration">Hours from the end of the purchased ad-free time to the end of the offer.</param>
    public void Initialize(ShopItemConfig baseShopItemConfig, int bonusDays, float offerDuration)
    {
        Initialize(baseShopItemConfig);
        offerRewardsText.Find<Caption>()!.SetTextByKey(LocallyKeys.NO_ADS_FREE_DAYS, ("{X}", $"{bonusDays}"));
        countdownTimer.Initialize(OffersCollection.GetNoAdsOfferEnd(offerDuration));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        countdownTimer.OnCompleted += ContinueWithAdsButtonClicked;
    }

    protected override void PurchaseSucceeded()
    {
        OnPurchased?.Invoke(this);
        base.PurchaseSucceeded();
    }
}
