/*
 * Builds the offer's card once in the constructor and fills it in Refresh, which runs when the
 * popup is enabled, when the store has fetched its products and when the offer becomes active.
 * While the tree is built, Sprite records each picture with its sprite name, so that Refresh can
 * bind the current event's art to it. The popup closes itself when its timer ends, the offer
 * becomes inactive or a purchase is reported. Disabling it uninitializes the timer and uses up the
 * deep link.
 */
namespace Lexora.HolidayOffer;

/// <summary>Shows the holiday offer with its contents, price and remaining time.</summary>
public sealed class HolidayOfferPopup : PopUp
{
    /// <summary>
    /// The time plate's offset is derived from this: 32 - 420 = -388, where 32 is half of the
    /// plate's height. The plate therefore moves along when the head's height changes.
    /// </summary>
    private const float HeadHeight = 420;

    private static readonly TextStyle OldPrice = TextStyles.Help with
    {
        Size = 46,
        Weight = SKFontStyleWeight.Bold,
        MaxLines = 1,
    };

    private readonly VexTimer timer = new() { Auto = true };
    private readonly PurchaseButton purchaseButton;
    private readonly Label discountText = new("", TextStyles.Title with { Size = 62, Fill = SKColors.White });
    private readonly Label oldPrice = new("", OldPrice);
    private readonly SceneObject rewards = new("Goods")
    {
        Box.At(60, 584, 820, 232),
        new Line { Spacing = 20 },
    };
    private readonly List<(Picture Image, string Sprite)> sprites = [];
    private readonly SceneObject badge;

    /// <summary>
    /// Colored background that keeps the white discount text readable until the badge's art is loaded.
    /// </summary>
    private readonly SceneObject badgeDisc = new("Disc") { new Shape(Bodies.Badge(Palette.Berry)) };
    private readonly SceneObject tree;

    private HolidayOfferPopup()
    {
        var buy = PurchaseButton.Build(Box.At(60, 912, 820, 158), icon: "bag");
        purchaseButton = buy.Get<PurchaseButton>()!;
        badge = Sprite(HolidayOfferAtlasConsts.POPUP_DISCOUNT_BADGE, 150, 300, 196, -8);
        // The disc goes in before the text, so that the text is drawn over it.
        badge.Add(badgeDisc);
        badge.Add(new SceneObject("Discount") { discountText });

        tree = BuildTree(
            Card.Build(
                Box.Sized(940, 1280, y: 40),
                Card.Head(
                    HeadHeight,
                    new SceneObject("Sky") { new Shape(Bodies.Flat(Palette.Ice, 0)) },
                    Sprite(HolidayOfferAtlasConsts.POPUP_IMAGE, 470, HeadHeight / 2, 942),
                    Sprite(HolidayOfferAtlasConsts.POPUP_IMAGE_ELM_01, 200, 120, 130),
                    Sprite(HolidayOfferAtlasConsts.POPUP_IMAGE_ELM_02, 740, 270, 120),
                    Sprite(HolidayOfferAtlasConsts.POPUP_OUT_FRAME_ELM_01, 330, 110, 60),
                    Sprite(HolidayOfferAtlasConsts.POPUP_OUT_FRAME_ELM_02, 650, 90, 60),
                    Sprite(HolidayOfferAtlasConsts.POPUP_OUT_FRAME_ELM_03, 300, 320, 80),
                    Sprite(HolidayOfferAtlasConsts.POPUP_GOLD_IMAGE, 470, 210, 270, placeholder: "gift")
                ),
                badge,
                new SceneObject("Time")
                {
                    Box.Sized(290, 64, Anchor.Top, 0, 32 - HeadHeight),
                    new Shape(Bodies.Flat(Palette.Ink)),
                    TimeLeft.Build(Box.Stretch(), timer, 40, Palette.Paper),
                },
                Card.Title(LocallyKeys.HOLIDAY_OFFER, 524),
                rewards,
                new SceneObject("Old price")
                {
                    Box.At(270, 838, 400, 56),
                    oldPrice,
                    new SceneObject("Line") { Box.Sized(170, 5), new Shape(Bodies.Flat(new SKColor(0xFFC9553A))) },
                },
                buy,
                TextButton.Build(Box.At(60, 1098, 820, 100), LexoraKeys.LATER, CloseClicked),
                Card.CloseButton(CloseClicked, SurfaceStyle.Porcelain)
            )
        );
    }

    private static HolidayOfferService Offer => HolidayOfferService.Instance;

    private HolidayOfferSettings Settings => ConfigController.ConfigNullChecker(ref field);

    public static SceneObject Build() => new HolidayOfferPopup().tree;

    public override void AppearSound() => AudioService.PlaySFX("holiday_offer_popup");

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Subscribe(OnActiveChanged, on => Offer.OnActiveStateChanged += on, off => Offer.OnActiveStateChanged -= off);
        // Assigned rather than added, so that enabling the popup again doesn't stack up handlers.
        timer.OnTimerEnd = Close;
        var store = Purchaser.Instance;
        Subscribe(Refresh, on => store.onProductsFetched += on, off => store.onProductsFetched -= off);
        // Comes after the subscription, so that products fetched as a result of the retry reach
        // Refresh.
        IAPService.Instance.RetryConnection();
        Refresh();
    }

    protected override void OnDisabled()
    {
        timer.Uninitialize();

        // A link that was opened while the offer was visible must not open it again.
        if (DeepLinkController.Exists)
        {
            HolidayOfferService.ConsumeLink();
        }

        base.OnDisabled();
    }

    /// <summary>
    /// Places a picture by its center instead of its corner and remembers it for Refresh. The
    /// badge, centered at (150, 300) with size 196, gets a box that starts at (52, 202). A picture
    /// created without this method would have to be bound separately.
    /// </summary>
    private SceneObject Sprite(string name, float x, float y, float size, float turn = 0, string placeholder = "")
    {
        var picture = new Picture(placeholder);
        sprites.Add((picture, name));
        var box = Box.At(x - size / 2, y - size / 2, size, size);
        box.Rotation = turn;
        return RightToLeftMirror.AddTo(new(name) { box, picture });
    }

    private void Refresh()
    {
        foreach (var (image, sprite) in sprites)
        {
            DLCArtBinder.BindSprite(Offer.EventID, image, sprite, preserveSize: true);
        }

        // The badge's picture is built without a name, so an empty one means that its art isn't
        // there yet. This is read after the loop, because the loop binds that art.
        badgeDisc.Active = badge.Get<Picture>()!.Name.Length == 0;
        // Stops at 99, so a setting of 150 is shown as -99%. There is no lower bound here: zero, a
        // negative value or unreadable text, which counts as 0, hides the badge and, further down,
        // the old price.
        var discount = Math.Min(Settings.OfferDiscount, 99);
        var store = Purchaser.Instance;
        discountText.Text = $"-{EventParameters.ToInvariantString(discount)}%";
        badge.Active = discount > 0;
        // Runs before the early return, so that the popup still has its countdown when there is no
        // item to sell.
        timer.Initialize(() => Offer.TimeLeft);
        if (Settings.HolidayOfferItem is not { } item)
        {
            purchaseButton.Interactable = false;
            return;
        }

        ShowGoods(item);
        purchaseButton.Initialize(item, PurchaseContext.HolidayOffer, OnFailed, OnPurchased, OnPurchased);
        // Narrows what Initialize decided: a button that it left disabled stays disabled even
        // while the offer is active.
        purchaseButton.Interactable &= Offer.IsActive;
        // The prices can't be read until the products are ready. Until then the text is empty, and
        // the store's event runs Refresh again to fill it.
        oldPrice.Text = store.AreProductsReady
            ? FakePriceFormattingService.BuildOldPriceFromLocalizedCurrentPrice(
                store.GetProductPriceByName(item.Name),
                store.GetLocalizedProductPriceStringByName(item.Name),
                discount
            )
            : "";
        // Switches off the whole object, because the line across the price is its child and would
        // otherwise remain without a price.
        oldPrice.Object.Active = discount > 0 && oldPrice.Text.Length > 0;
    }

    private void ShowGoods(IPurchasableItem item)
    {
        // Refresh can run several times while the popup is open, so the earlier tiles have to go
        // first. The loop walks a copy, because destroying a child can change the collection.
        foreach (var previous in rewards.Children.ToArray())
        {
            previous.DestroyNow();
        }

        foreach (var reward in item.Rewards)
        {
            var amount = Caption.Build(Box.Sized(232, 64), "", TextStyles.Title with { Size = 58 });
            PurchasedGoods.WriteAmount(amount, reward);
            rewards.Add(
                new SceneObject($"{reward.type}")
                {
                    Box.Sized(260, 232),
                    new Shape(Bodies.Flat(Palette.Panel, 40)),
                    new Stack { IsVertical = true, Spacing = 4 },
                    new SceneObject("Picture")
                    {
                        Box.Square(92),
                        new Picture(RewardIconFactory.GetIconForReward(reward.type)),
                    },
                    amount,
                    Caption.Build(
                        Box.Sized(232, 40),
                        RewardKind.Of(ShopRewardKind.Of(reward.type).Gift).Subtitle,
                        TextStyles.Small
                    ),
                }
            );
        }

        // Runs after the loop, so that the row is laid out with its final tiles. Three tiles of
        // 260 with two gaps of 20 take 820, the full width of the row; more would not fit at this
        // size.
        rewards.Get<Line>()!.Arrange();
    }

    /// <summary>
    /// The active case matters if the popup was opened while the offer was inactive: Refresh then
    /// left the purchase button disabled, and running it again can enable it.
    /// </summary>
    private void OnActiveChanged(bool isActive)
    {
        if (isActive)
        {
            Refresh();
        }
        else
        {
            Close();
        }
    }

    /// <summary>
    /// Frees the button for another try after a failed purchase, unless the offer has ended in the
    /// meantime.
    /// </summary>
    private void OnFailed(string id) => purchaseButton.Interactable = Offer.IsActive;

    private void OnPurchased(string id) => Close();
}
