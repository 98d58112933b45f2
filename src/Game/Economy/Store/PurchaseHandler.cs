namespace Lexora.Analytics;

/// <summary>Turns the store's answers into what the player sees and gets, and into what is known of the player's purchases.</summary>
public sealed class PurchaseHandler : SceneSingleton<PurchaseHandler>
{
    private const string DATETIME_FORMAT = "yyyy-MM-ddTHH:mm:ss";
    private const string Dollars = "USD";

    /// <summary>What has come while nobody waited for it, with the thanks that are still to be shown.</summary>
    private readonly Queue<Action> delayedPopups = new();

    private static Purchaser Store => Purchaser.Instance;

    private ShopCollection _shopCollection => ConfigController.ConfigNullChecker(ref field);

    private static string Placement =>
        PopUpsManager.IsOpen<NoAdsPopup>() || PopUpsManager.IsOpen<NoAdsOfferPopup>()
            ? "lobby_floating_button"
            : ScreenTransitionManager.CurrentScreen.ToAnalyticsString();

    /// <summary>Thanks for what was paid later, when nothing else is open.</summary>
    public async Task ShowDelayedSuccessPopups(CancellationToken token)
    {
        while (delayedPopups.TryDequeue(out var thank))
        {
            thank();
            await PopUpsManager.WhenAllClosed(token);
        }
    }

    protected override void OnEnabled()
    {
        Store.onPurchaseStarted += OnPurchaseStarted;
        Store.onPurchaseFailed += OnPurchaseFailed;
        Store.onPurchaseSucceededWithData += OnPurchaseSucceeded;
        Store.onPurchaseDeferred += OnPurchaseDeferred;
        EnableDeliveryAfterLoading().Forget();
    }

    protected override void OnDisabled()
    {
        Store.CanDeliver = false;
        Store.onPurchaseStarted -= OnPurchaseStarted;
        Store.onPurchaseFailed -= OnPurchaseFailed;
        Store.onPurchaseSucceededWithData -= OnPurchaseSucceeded;
        Store.onPurchaseDeferred -= OnPurchaseDeferred;
    }

    /// <summary>What is still owed from an earlier run comes when the player can see it.</summary>
    private async Task EnableDeliveryAfterLoading()
    {
        await Until(static () => SplashScreenManager.LoadingComplete);
        Store.CanDeliver = IsActiveAndEnabled;
    }

    private void OnPurchaseStarted(string canonicalId)
    {
        if (PurchasableItemResolver.Resolve(canonicalId) is not { } item)
        {
            Log.Warning($"PurchaseInitiated: Unknown canonicalId: {canonicalId}");
            return;
        }

        AnalyticsHelpers.Send<PurchaseInitiatedAnalyticsEvent, PurchaseInitiatedEventData>(() =>
            CreateEventData<PurchaseInitiatedEventData>(item, PurchaseContextService.CurrentContext)
        );
    }

    private void OnPurchaseFailed(string canonicalId, string reason)
    {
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

    /// <summary>It has its own context when it is paid.</summary>
    private static void OnPurchaseDeferred(string canonicalId)
    {
        PurchaseContextService.ConsumeContext();
        PopUpsManager.ShowPopUp<PurchaseDeferredPopup>();
    }

    private void OnPurchaseSucceeded(PurchaseSucceededData data)
    {
        var item = data.item;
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

        void Thank() => PurchaseResultController.ShowSuccess(item, context);
        if (data.isAwaited)
        {
            LogService.Try(Thank);
        }
        else
        {
            delayedPopups.Enqueue(Thank);
        }

        EventManager.Instance.Notify(new ItemPurchasedEvent(item, context));
        var hasNoAds = item.GetAmount(ShopRewardType.NoAds) > 0;
        Count(data, hasNoAds);
        SendProperties(item, data, hasNoAds);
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
        if (!data.isAwaited)
        {
            Object.Stage!.FindAll<MainMenuManager>().FirstOrDefault()?.QueuePendingPopUps();
        }
    }

    private static void Count(PurchaseSucceededData data, bool hasNoAds)
    {
        SaveManager.PurchaseCount++;
        SaveManager.LastPurchaseTime = VexDateTime.UtcNow;
        (SaveManager.LastPurchasedProductId, SaveManager.LastPurchasedPrice, SaveManager.LastPurchasedCurrencyCode) = (
            data.name,
            data.price,
            data.currency
        );
        SaveManager.RevenueTotal += data.price;
        if (hasNoAds)
        {
            SaveManager.PurchaseCountNoAds++;
            SaveManager.RevenueNoAdsTotal += data.price;
        }
    }

    private static void SendProperties(IPurchasableItem item, PurchaseSucceededData data, bool hasNoAds)
    {
        double Whole(long price) => (double)CurrencyUtils.FromMinorUnits(price, data.currency);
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
        Numbers.SendUserProperty(UserPropertyKeys.IAP_LAST_PURCHASE_PRICE, Whole(data.price));
        if (SaveManager.HighestPurchasedPrice < data.price)
        {
            Numbers.SendUserProperty(UserPropertyKeys.IAP_MAX_CHECK, Whole(data.price));
            Numbers.SendUserProperty(UserPropertyKeys.IAP_MAX_CHECK_PRODUCT_ID, data.name);
            (SaveManager.HighestPurchasedPrice, SaveManager.HighestPurchasedProductId) = (data.price, data.name);
        }

        Numbers.SendUserProperty(UserPropertyKeys.IAP_REVENUE_TOTAL, Whole(SaveManager.RevenueTotal));
        if (hasNoAds)
        {
            Numbers.SendUserProperty(UserPropertyKeys.IAP_REVENUE_NO_ADS, Whole(SaveManager.RevenueNoAdsTotal));
        }

        Numbers.SendUserProperty(
            UserPropertyKeys.IAP_AVERAGE_CHECK,
            Whole(SaveManager.RevenueTotal) / SaveManager.PurchaseCount
        );
    }

    /// <summary>Who buys what the holiday offer sells, and not in the shop, buys the offer.</summary>
    private PurchaseContext ResolveContext(IPurchasableItem item, PurchaseContext known) =>
        known == PurchaseContext.Unknown && _shopCollection.GetOfferItem()?.Name == item.Name
            ? PurchaseContext.HolidayOffer
            : known;

    private static T CreateEventData<T>(IPurchasableItem item, PurchaseContext context)
        where T : PurchaseInitiatedEventData, new() =>
        CreateEventData(
            item,
            context,
            new T(),
            Store.GetProductPriceByName(item.Name),
            Store.GetProductLocaleCurrencyCodeByName(item.Name)
        );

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
