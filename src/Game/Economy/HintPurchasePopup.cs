/*
 * Shows up to two offers side by side, hints for coins and hints for an ad, and hides the one that
 * isn't available. Build creates the tree, and Initialize then supplies the controller that coin
 * purchases need. Refresh rereads prices, amounts and availability, and also works before
 * Initialize. A coin click goes through HintPurchaseController, which takes the coins and calls
 * back so that the popup grants the hints; an ad click goes through AdsManager with input locked
 * until the ad ends.
 */
namespace Lexora.CoinEconomy;

/// <summary>Offers hints for coins or for watching an ad.</summary>
public sealed class HintPurchasePopup : PopUp, IEventObserver<RewardedAdLoadedEvent>
{
    private const float ButtonHeight = 168;
    private const float AmountHeight = 210;

    /// <summary>Height of an offer: the number of hints, a gap for the badge on the button, and the button.</summary>
    private const float OfferHeight = AmountHeight + 40 + ButtonHeight;

    private readonly SceneObject coinButton;
    private readonly SceneObject adButton;
    private readonly SceneObject coinOffer;
    private readonly SceneObject adOffer;
    private readonly SceneObject coinHintAmountText = BuildAmount();
    private readonly SceneObject adHintAmountText = BuildAmount();
    private readonly SceneObject adCountText = AdsLeftBadge.Build();
    /// <summary>
    /// Can be created anew for each popup, because HintAds keeps its count in the save.
    /// </summary>
    private readonly AdAllowance ads = new HintAds();
    /// <summary>
    /// Null until Initialize. Until then, Refresh takes the price from the settings and coin clicks
    /// are ignored.
    /// </summary>
    private HintPurchaseController? hintPurchaseController;

    private HintPurchasePopup()
    {
        coinButton = Button.Price(
            Card.HalfWidthBox(ButtonHeight),
            " ",
            OnCoinButtonClicked,
            SurfaceStyle.Sun,
            "coin",
            isHalf: true
        );
        adButton = Button.Price(
            Card.HalfWidthBox(ButtonHeight),
            LexoraKeys.WATCH,
            OnAdButtonClicked,
            SurfaceStyle.Leaf,
            "advert",
            isHalf: true
        );
        adButton.Add(adCountText);
        adOffer = BuildOffer(Palette.Mint, adHintAmountText, adButton);
        coinOffer = BuildOffer(Palette.Butter, coinHintAmountText, coinButton);
    }

    private static EconomyConfig Config => EconomyManager.Instance.Config;

    private static bool IsRewardedAdAvailable => AdsManager.Instance.IsHintRewardedAdAvailable;

    private int HintsPerAd => Settings.HintsPerRewardedAd;

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    public static SceneObject Build()
    {
        var popUp = new HintPurchasePopup();
        return popUp.BuildTree(
            Card.Rows(
                155,
                48,
                Emblem.Build("hint medal", Palette.Panel),
                Card.CloseButton(popUp.CloseClicked),
                new SceneObject("Heading")
                {
                    Box.Sized(820, 162),
                    Caption.Build(Box.Sized(820, 100, Anchor.Top), LexoraKeys.MORE_HINTS, TextStyles.Title),
                    Caption.Build(
                        Box.Sized(820, 54, Anchor.Bottom),
                        LexoraKeys.MORE_HINTS_DESC,
                        TextStyles.Help with
                        {
                            MaxLines = 1,
                        }
                    ),
                },
                Card.Wallet(),
                Card.Pair(OfferHeight, popUp.adOffer, popUp.coinOffer)
            )
        );
    }

    public void Initialize(HintPurchaseController hintPurchaseController)
    {
        this.hintPurchaseController = hintPurchaseController;
        // Comes before Refresh, which shows the number of ads left and hides the ad offer at 0.
        ads.Refill();
        Refresh();
    }

    public void OnNotify(RewardedAdLoadedEvent loaded) => Refresh();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Refresh();
    }

    private static SceneObject BuildAmount() => Caption.Build(Box.Square(0), "", TextStyles.Result with { Size = 84 });

    /// <summary>
    /// Changes the anchor of the given button in place. The offer is 418 high: 210 for the amount
    /// at the top, 168 for the button at the bottom, and 40 between them.
    /// </summary>
    private static SceneObject BuildOffer(SKColor color, SceneObject amount, SceneObject button)
    {
        button.Box.Anchor = Anchor.Bottom;
        return new("Offer")
        {
            Box.Sized(398, OfferHeight),
            new SceneObject("Hints")
            {
                Box.Sized(398, AmountHeight, Anchor.Top),
                new Shape(Bodies.Flat(color, 44)),
                new Line { Text = amount, Spacing = 24 },
                new SceneObject("Picture") { Box.Square(112), new Picture("hint medal") },
                amount,
            },
            button,
        };
    }

    private void Refresh()
    {
        // GetHintCost also stores the price in the controller, where CanAffordHint and
        // PurchaseHintWithCoins read it. A price of 0 appears as "Free".
        coinButton.Get<Button>()!.Text = EconomyManager.FormatPrice(
            hintPurchaseController?.GetHintCost() ?? Config.GetHintPrice()
        );
        coinHintAmountText.Get<Caption>()!.Words = $"+{Config.GetHintQuantity()}";
        adHintAmountText.Get<Caption>()!.Words = $"+{HintsPerAd}";
        adCountText.Get<AdsLeftBadge>()!.Show(ads);
        // Hidden while coins are locked or disabled, or if a purchase would contain 0 hints.
        coinOffer.Active = EconomyManager.Instance.AreHintsForSale;
        // Needs both conditions: with 0 ads left, the offer is hidden even if an ad is ready.
        adOffer.Active = IsRewardedAdAvailable && ads.Left > 0;
    }

    private void OnCoinButtonClicked()
    {
        // Ignore the second click of a double click, because the first one has already closed the popup.
        if (!InputEnabled || hintPurchaseController is not { } controller)
        {
            return;
        }

        // Rereads the price, so that the check below and the charge use the current settings, not
        // the price from the last Refresh.
        controller.RefreshHintCost();
        if (!controller.CanAffordHint())
        {
            controller.OpenShopForInsufficientCoins();
            return;
        }

        // On success, the callback runs inside EconomyManager.Charge, so that price and hints end
        // up in one save. An exception in the paid branch counts as a failed delivery: the coins
        // are returned and the callback runs again with false, which only refreshes the popup.
        controller.PurchaseHintWithCoins(isPaid =>
        {
            if (!isPaid)
            {
                Refresh();
                return;
            }

            HintsManager.Instance.GainHints(controller.GetHintQuantity(), "buy_for_coins", sourceId: null);
            AudioService.PlaySFX("shop_purchase_success");
            Close();
        });
    }

    private void OnAdButtonClicked()
    {
        if (!InputEnabled)
        {
            return;
        }

        // Availability may have changed since the last Refresh. Refreshing then hides the offer
        // instead of starting an ad.
        if (!IsRewardedAdAvailable || ads.Left < 1)
        {
            Refresh();
            return;
        }

        InputLocked(true);
        AdsManager.Instance.HintButtonClicked(status =>
        {
            // Unlocks before looking at the status, so that the popup can be used again after a
            // failed or skipped ad.
            InputLocked(false);
            if (status != AdStatus.Success)
            {
                Refresh();
                return;
            }

            Close();
        });
    }
}
