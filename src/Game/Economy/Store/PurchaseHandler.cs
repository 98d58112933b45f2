/*
 * Reacts to the purchase events of Purchaser while the component is enabled. A start is only
 * reported to analytics; a failure shows a popup and is reported. A success shows or queues its
 * popup, notifies the rest of the game, and then updates the saved statistics before the user
 * properties that are calculated from them. The purchase context travels alongside in
 * PurchaseContextService: it is read at the start and reset by the outcome. Purchaser may deliver
 * only while CanDeliver is set, which this class controls.
 */
namespace Lexora.Analytics;

/// <summary>
/// Handles the store's responses: shows the result, delivers purchases, and updates statistics and analytics.
/// </summary>
public sealed class PurchaseHandler : SceneSingleton<PurchaseHandler>
{
    /// <summary>
    /// Has no time zone mark; the formatted value is in UTC, because LastPurchaseTime is set from
    /// UtcNow.
    /// </summary>
    private const string DATETIME_FORMAT = "yyyy-MM-ddTHH:mm:ss";
    private const string Dollars = "USD";

    /// <summary>
    /// Actions that open the success popups of purchases that were delivered while the player wasn't waiting for them.
    /// </summary>
    private readonly Queue<Action> delayedPopups = new();

    private static Purchaser Store => Purchaser.Instance;

    private ShopCollection _shopCollection => ConfigController.ConfigNullChecker(ref field);

    /// <summary>Analytics value for the part of the game in which the player makes the purchase.</summary>
    private static string Placement =>
        PopUpsManager.IsOpen<NoAdsPopup>() || PopUpsManager.IsOpen<NoAdsOfferPopup>()
            ? "lobby_floating_button"
            : ScreenTransitionManager.CurrentScreen.ToAnalyticsString();

    /// <summary>Shows the success popups of deferred purchases, one after the other.</summary>
    public async Task ShowDelayedSuccessPopups(CancellationToken token)
    {
        // Entries are taken one at a time, so a purchase that is delivered while an earlier popup
        // is open is still shown by this loop.
        while (delayedPopups.TryDequeue(out var showSuccess))
        {
            showSuccess();
            await PopUpsManager.WhenAllClosed(token);
        }
    }

    protected override void OnEnabled()
    {
        Subscribe(OnPurchaseStarted, on => Store.onPurchaseStarted += on, off => Store.onPurchaseStarted -= off);
        Subscribe(OnPurchaseFailed, on => Store.onPurchaseFailed += on, off => Store.onPurchaseFailed -= off);
        Subscribe(
            OnPurchaseSucceeded,
            on => Store.onPurchaseSucceededWithData += on,
            off => Store.onPurchaseSucceededWithData -= off
        );
        Subscribe(OnPurchaseDeferred, on => Store.onPurchaseDeferred += on, off => Store.onPurchaseDeferred -= off);
        EnableDeliveryAfterLoading().Forget();
    }

    protected override void OnDisabled() => Store.CanDeliver = false;

    /// <summary>
    /// Enables deliveries once the game has loaded, so that the player sees purchases that are still pending from an
    /// earlier run.
    /// </summary>
    private async Task EnableDeliveryAfterLoading()
    {
        await Until(static () => SplashScreenManager.LoadingComplete);
        // The component may have been disabled during the wait. Setting true here regardless would
        // undo what OnDisabled did and allow deliveries without a subscribed handler.
        Store.CanDeliver = IsActiveAndEnabled;
    }

    private void OnPurchaseStarted(string canonicalId)
    {
        if (PurchasableItemResolver.Resolve(canonicalId) is not { } item)
        {
            Log.Warning($"PurchaseInitiated: Unknown canonicalId: {canonicalId}");
            return;
        }

        // Reads the context without consuming it, because the handler of the outcome still needs
        // it.
        AnalyticsHelpers.Send<PurchaseInitiatedAnalyticsEvent, PurchaseInitiatedEventData>(() =>
            CreateEventData<PurchaseInitiatedEventData>(item, PurchaseContextService.CurrentContext)
        );
    }

    private void OnPurchaseFailed(string canonicalId, string reason)
    {
        // Consumed before the item is looked up, so that an unknown ID can't leave a stale context
        // for the next purchase.
        var context = PurchaseContextService.ConsumeContext();
        if (PurchasableItemResolver.Resolve(canonicalId) is not { } item)
        {
            Log.Warning($"PurchaseFailed: Unknown canonicalId: {canonicalId}");
            return;
        }

        context = ResolveContext(item, context);
        Log.Info($"[ShopAnalyticsHandler] Purchase failed: {item.ProductId}");
        PurchaseResultController.ShowFailure(item, context);
        AnalyticsHelpers.Send<PurchaseFailedAnalyticsEvent, PurchaseFailedEventData>(() =>
            CreateEventData<PurchaseFailedEventData>(item, context) with
            {
                errorMessage = reason.Length > 0 ? reason : "Unknown reason",
            }
        );
    }

    /// <summary>
    /// Called when a purchase will be delivered later. Resets the purchase context, because the order has saved its own
    /// copy.
    /// </summary>
    private static void OnPurchaseDeferred(string canonicalId)
    {
        PurchaseContextService.ConsumeContext();
        PopUpsManager.ShowPopUp<PurchaseDeferredPopup>();
    }

    private void OnPurchaseSucceeded(PurchaseSucceededData data)
    {
        var item = data.item;
        // A delivery can belong to an older order than the purchase that is running now. If a Shop
        // order arrives while the current context is HolidayOffer, the contexts differ and the
        // current one is kept for its own outcome.
        if (data.context == PurchaseContextService.CurrentContext)
        {
            PurchaseContextService.ConsumeContext();
        }

        var context = ResolveContext(item, data.context);
        Log.Info($"[PurchaseHandler] Purchase succeeded: {item.Name} {item.ProductId}");
        if (context == PurchaseContext.HolidayOffer)
        {
            LogService.Try(HolidayOfferService.Instance.ProcessPurchaseSucceeded);
        }

        // Captures the item and the resolved context, so a queued popup shows this purchase even
        // if others follow before it opens.
        void ShowSuccess() => PurchaseResultController.ShowSuccess(item, context);
        if (data.isAwaited)
        {
            LogService.Try(ShowSuccess);
        }
        else
        {
            // Nobody is waiting for this result, so the popup is held until
            // ShowDelayedSuccessPopups runs.
            delayedPopups.Enqueue(ShowSuccess);
        }

        EventManager.Instance.Notify(new ItemPurchasedEvent(item, context));
        var hasNoAds = item.GetAmount(ShopRewardType.NoAds) > 0;
        // Must precede SendUserProperties, which reads the updated totals and divides by
        // PurchaseCount. The increment here keeps a first purchase from dividing by zero.
        UpdateStatistics(data, hasNoAds);
        SendUserProperties(item, data, hasNoAds);
        // Uses the price and currency stored with the purchase rather than the store's present
        // ones, which the shorter CreateEventData overload would look up.
        AnalyticsHelpers.Send<PurchaseSucceedAnalyticsEvent, PurchaseSucceedEventData>(() =>
            CreateEventData(
                item,
                context,
                new PurchaseSucceedEventData { rewards = item },
                CurrencyUtils.FromMinorUnits(data.price, data.currency),
                data.currency
            ) with
            {
                hintsAfter = SaveManager.Hints,
                orderId = data.orderId,
                receipt = data.receipt,
                signature = data.signature,
            }
        );
        AdService.Instance.NotifyPurchase(item.ProductId);
        // Comes after the popup was queued, so the main menu can find it. Without a main menu on
        // the stage, nothing happens and the popup stays in the queue.
        if (!data.isAwaited)
        {
            Object.Stage!.FindAll<MainMenuManager>().FirstOrDefault()?.QueuePendingPopUps();
        }
    }

    private static void UpdateStatistics(PurchaseSucceededData data, bool hasNoAds)
    {
        // Prices are added and saved in minor units, as they come from the purchase; conversion
        // happens when they are sent.
        SaveManager.PurchaseCount++;
        SaveManager.LastPurchaseTime = VexDateTime.UtcNow;
        SaveManager.LastPurchasedProductId = data.name;
        SaveManager.LastPurchasedPrice = data.price;
        SaveManager.LastPurchasedCurrencyCode = data.currency;
        SaveManager.RevenueTotal += data.price;
        if (hasNoAds)
        {
            SaveManager.PurchaseCountNoAds++;
            SaveManager.RevenueNoAdsTotal += data.price;
        }
    }

    private static void SendUserProperties(IPurchasableItem item, PurchaseSucceededData data, bool hasNoAds)
    {
        // Converts with the currency of this purchase, for example 499 in USD to 4.99.
        double ToMajorUnits(long price) => (double)CurrencyUtils.FromMinorUnits(price, data.currency);
        Numbers.SendUserProperty(UserPropertyKeys.IAP_COUNT_TOTAL, SaveManager.PurchaseCount);
        if (hasNoAds)
        {
            Numbers.SendUserProperty(UserPropertyKeys.IAP_COUNT_NO_ADS, SaveManager.PurchaseCountNoAds);
        }

        Numbers.SendUserProperty(UserPropertyKeys.IS_PAYING, SaveManager.PurchaseCount > 0);
        AdGraceAnalytics.SyncUserProperties();
        Numbers.SendUserProperty(
            UserPropertyKeys.IAP_LAST_PURCHASE_TIME,
            SaveManager.LastPurchaseTime.ToString(DATETIME_FORMAT, CultureInfo.InvariantCulture)
        );
        Numbers.SendUserProperty(UserPropertyKeys.IAP_LAST_PURCHASE_PRODUCT_ID, item.ProductId);
        Numbers.SendUserProperty(UserPropertyKeys.IAP_LAST_PURCHASE_PRICE, ToMajorUnits(data.price));
        // Only a strictly higher price replaces the record, so with 999 saved, another purchase at
        // 999 keeps the earlier product. Property and saved value change together.
        if (SaveManager.HighestPurchasedPrice < data.price)
        {
            Numbers.SendUserProperty(UserPropertyKeys.IAP_MAX_CHECK, ToMajorUnits(data.price));
            Numbers.SendUserProperty(UserPropertyKeys.IAP_MAX_CHECK_PRODUCT_ID, data.name);
            SaveManager.HighestPurchasedPrice = data.price;
            SaveManager.HighestPurchasedProductId = data.name;
        }

        Numbers.SendUserProperty(UserPropertyKeys.IAP_REVENUE_TOTAL, ToMajorUnits(SaveManager.RevenueTotal));
        if (hasNoAds)
        {
            Numbers.SendUserProperty(UserPropertyKeys.IAP_REVENUE_NO_ADS, ToMajorUnits(SaveManager.RevenueNoAdsTotal));
        }

        // Revenue is converted first and then divided: 1498 US cents over two purchases give 14.98
        // / 2 = 7.49.
        Numbers.SendUserProperty(
            UserPropertyKeys.IAP_AVERAGE_CHECK,
            ToMajorUnits(SaveManager.RevenueTotal) / SaveManager.PurchaseCount
        );
    }

    /// <summary>
    /// Returns the context of a purchase. If it is unknown and the holiday offer sells the item, assumes that the
    /// player bought the offer.
    /// </summary>
    private PurchaseContext ResolveContext(IPurchasableItem item, PurchaseContext known) =>
        known == PurchaseContext.Unknown && _shopCollection.GetOfferItem()?.Name == item.Name
            ? PurchaseContext.HolidayOffer
            : known;

    /// <summary>
    /// For starts and failures, which carry no purchase data: price and currency are looked up in
    /// the store by the item's name.
    /// </summary>
    private static T CreateEventData<T>(IPurchasableItem item, PurchaseContext context)
        where T : PurchaseInitiatedEventData, new() =>
        CreateEventData(
            item,
            context,
            new T(),
            Store.GetProductPriceByName(item.Name),
            Store.GetProductLocaleCurrencyCodeByName(item.Name)
        );

    /// <summary>
    /// Fills the fields that all purchase events share. The with expression copies the passed
    /// record, so values that the caller has already set, such as rewards, are kept.
    /// </summary>
    private static T CreateEventData<T>(
        IPurchasableItem item,
        PurchaseContext context,
        T data,
        decimal price,
        string currency
    )
        where T : PurchaseInitiatedEventData
    {
        var isHoliday = context == PurchaseContext.HolidayOffer;
        // The price field is in dollars: a dollar purchase reports the amount itself, any other
        // currency the item's PriceInUSD. For 4.59 EUR and a PriceInUSD of 4.99, price is 4.99 and
        // localCurrencyPrice 4.59. The levelId is 0 if there is no current level.
        return data with
        {
            name = item.Name,
            openSource = Placement,
            level = LevelManager.CurrentLevelIndex(GameType.MainGame),
            levelId = EventParameters.ToInvariantString(
                LevelManager.Instance.GetCurrentLevel(GameManager.Instance.CurrentGameType)?.levelId ?? 0
            ),
            productId = item.ProductId,
            price = currency == Dollars ? price : (decimal)item.PriceInUSD,
            localeCurrencyCode = currency,
            localCurrencyPrice = price,
            offerType = isHoliday ? "holiday" : "",
            offerName = isHoliday ? HolidayOfferService.Instance.EventID : "",
        };
    }
}
