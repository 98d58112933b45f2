namespace Lexora.Shop;

/// <summary>Base class of the shops: rows of three products each, and ad-free days below them.</summary>
public abstract class ShopPopupBase : PopUp, IEventObserver<PurchasedNoAdsEndsEvent>
{
    protected const float Width = 912;

    /// <summary>Distance from the top of the canvas, which leaves the top bar visible.</summary>
    private const float Top = 168;

    /// <summary>
    /// If there is at least this much space on each side of the card, the top bar is next to the card instead of above
    /// it.
    /// </summary>
    private const float MinSideWidth = 860;

    /// <summary>Seconds between a purchase and the refresh of the shop.</summary>
    private const float RefreshDelay = 0.1f;

    private SceneObject card = null!;
    private readonly SceneObject storeText = Paragraph.Build(Width, LexoraKeys.STORE_OUT_OF_REACH);

    protected SceneObject noAdsShopItem { get; } = NoAdsShopItem.Build();

    protected ShopCollection Shop => ConfigController.ConfigNullChecker(ref field);

    public void OnNotify(PurchasedNoAdsEndsEvent ended) => Refresh();

    protected SceneObject WithRows(params SceneObject[] rows)
    {
        card = Card.Build(
            Box.Sized(1020, 0),
            [
                Card.Wallet(),
                Card.Title(LocallyKeys.SHOP_TITLE),
                Card.CloseButton(CloseClicked),
                storeText,
                .. rows,
                noAdsShopItem,
            ]
        );
        card.Add(
            new Stack
            {
                IsVertical = true,
                Spacing = 36,
                Padding = new(0, 214, 0, 62),
                FitsContent = true,
            }
        );
        return BuildTree(new SceneObject("Canvas") { Box.Canvas(), card });
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Subscribe(PlaceCard, on => Object.Stage!.Resized += on, off => Object.Stage!.Resized -= off);
        PlaceCard();
        var store = Purchaser.Instance;
        Subscribe<Action>(
            RefreshStoreNotice,
            on => store.onProductsFetched += on,
            off => store.onProductsFetched -= off
        );
        Subscribe<Action<string>>(
            RefreshStoreNotice,
            on => store.onInitializeFailed += on,
            off => store.onInitializeFailed -= off
        );
        IAPService.Instance.RetryConnection();
        RefreshStoreNotice();
        Refresh();
        AnalyticsHelpers.Send<StoreOpenAnalyticsEvent, StoreOpenEventData>(() =>
            CreateOpenEventData(ScreenTransitionManager.CurrentScreen.ToAnalyticsString())
        );
    }

    /// <summary>Places the card below the top bar, or in the center of a wide window.</summary>
    private void PlaceCard()
    {
        var isWide = Object.Stage!.VisibleRect.Width > card.Box.Width + (2 * MinSideWidth);
        card.Box.Anchor = isWide ? Anchor.Center : Anchor.Top;
        card.Box.Position = new(0, isWide ? 0 : -Top);
    }

    protected abstract StoreOpenEventData CreateOpenEventData(string openSource);

    /// <summary>Whether the shop sells ad-free days now.</summary>
    protected virtual bool HasNoAdsItem => !NoAdsManager.Instance.IsNoAdsPurchased;

    protected virtual void Refresh()
    {
        var item = Shop.GetNoAdsItemConfig();
        noAdsShopItem.Active = HasNoAdsItem && item != null;
        if (noAdsShopItem.Active)
        {
            noAdsShopItem.Get<NoAdsShopItem>()!.Initialize(item!, PurchaseFailed, PurchaseSucceeded);
        }
    }

    protected void PurchaseFailed(ShopItemConfig item) =>
        Log.Info($"[{GetType().Name}] Purchase failed: {item.productId}");

    protected void PurchaseSucceeded(ShopItemConfig item)
    {
        Log.Info($"[{GetType().Name}] Purchase succeeded: {item.productId}");
        Tween.Delay(RefreshDelay, Refresh, this);
    }

    private void RefreshStoreNotice(string error) => RefreshStoreNotice();

    private void RefreshStoreNotice() => storeText.Active = Purchaser.Instance.IsStoreUnavailable;

    /// <summary>Enabled products that contain this type of reward, except the holiday offer.</summary>
    protected List<ShopItemConfig> GetItemsOfKind(ShopRewardType kind) =>
        Shop.GetItems()
            .FindAll(item =>
                item.enabled && item != Shop.GetOfferItem() && item.rewards.Exists(reward => reward.type == kind)
            );
}
