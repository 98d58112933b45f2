namespace Vex.Purchaser;

/// <summary>
/// Connects the game to the store: starts purchases, reports their results and delivers them. A paid order is saved as
/// pending before it is confirmed to the store, and removed in the same write that saves its rewards, so that no order
/// is lost or delivered twice.
/// </summary>
public sealed partial class Purchaser : SceneSingleton<Purchaser>
{
    /// <summary>The store in use. Null until <see cref="Initialize"/> is called.</summary>
    private StoreController? _store;

    private List<ProductDetails> products = [];
    private List<StoreProduct> offers = [];

    /// <summary>Whether products were requested before the store was connected.</summary>
    private bool isFetchRequested;

    /// <summary>Whether connecting to the store or fetching its data has failed.</summary>
    private bool hasFailed;

    /// <summary>The store to connect to. By default, a new one is created.</summary>
    public StoreController? Store { get; init; }

    public Action? onConnected { get; set; }

    public Action? onProductsFetched { get; set; }

    /// <summary>Called when the state of the player's orders may have changed.</summary>
    public Action? onPurchasesFetched { get; set; }

    /// <summary>Called with the reason if connecting to the store or fetching products or orders failed.</summary>
    public Action<string>? onInitializeFailed { get; set; }

    public Action<string>? onPurchaseStarted { get; set; }

    public Action<string>? onPurchaseSucceeded { get; set; }

    /// <summary>Called with the name of the product and the reason.</summary>
    public Action<string, string>? onPurchaseFailed { get; set; }

    /// <summary>
    /// Called with the name of a product that will be delivered later, for example because it isn't paid yet.
    /// </summary>
    public Action<string>? onPurchaseDeferred { get; set; }

    public Action<PurchaseSucceededData>? onPurchaseSucceededWithData { get; set; }

    /// <summary>
    /// Called for each product that the player has bought or already owns, with its order if that is known.
    /// </summary>
    public Action<string, StoreOrder?>? onProductGrant { get; set; }

    public bool IsConnected { get; private set; }

    public bool AreProductsReady { get; private set; }

    /// <summary>Whether the store has reported the player's orders.</summary>
    public bool ArePurchasesChecked { get; private set; }

    /// <summary>Whether the store couldn't be reached, so that there is nothing to buy.</summary>
    public bool IsStoreUnavailable => hasFailed && !AreProductsReady;

    /// <summary>Connects to the store.</summary>
    /// <param name="products">The products to sell.</param>
    public async Task Initialize(List<ProductDetails> products)
    {
        if (_store == null)
        {
            _store = Store ?? Object.Add(new StoreController());
            Subscribe(_store);
        }

        try
        {
            await _store.Connect();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Fail($"Connect() failed: {exception.Message}");
            Log.Exception(exception, "[IAP] Failed to connect to the store");
            return;
        }

        IsConnected = true;
        this.products = products;
        Notify(onConnected);
        Log.Info("[IAP] Connected to store.");
        if (isFetchRequested)
        {
            FetchProducts();
        }
    }

    /// <summary>Requests the products with their prices, as soon as the store is connected.</summary>
    public void FetchProducts()
    {
        isFetchRequested = !IsConnected;
        if (isFetchRequested)
        {
            Log.Info("[IAP] Not connected to store. FetchProducts() skipped.");
            return;
        }

        Log.Info($"[IAP] FetchingProducts: {products.Count}");
        _store!.FetchProducts(products);
    }

    public void Purchase(string canonicalId)
    {
        if (!IsConnected || !AreProductsReady)
        {
            FailPurchase(
                canonicalId,
                $"IAP not ready. Tried to buy (canonicalId): {canonicalId}",
                $"Purchase called before ready: {canonicalId}"
            );
        }
        else if (Find(canonicalId) is not { } product)
        {
            FailPurchase(
                canonicalId,
                $"Product not found for canonicalId: {canonicalId}",
                $"Product not found for canonicalId: {canonicalId}"
            );
        }
        else
        {
            lastPurchasedName = product.name;
            lastPurchasedProductId = product.googlePlayId;
            RecordOrderedItem(product);
            Notify(onPurchaseStarted, canonicalId);
            Log.Info($"[IAP] PurchaseProduct(canonicalId: {canonicalId})");
            _store!.Purchase(product.name);
        }
    }

    /// <summary>Does nothing, because this store restores purchases automatically.</summary>
    [Unused]
    public void RestorePurchases(Action<bool, string> callback) =>
        Log.Info("[IAP] RestorePurchases is only relevant on Apple platforms.");

    public string GetLocalizedProductPriceStringByName(string canonicalId) => FindOffer(canonicalId)?.PriceText ?? "";

    public string GetProductLocaleCurrencyCodeByName(string canonicalId) => FindOffer(canonicalId)?.Currency ?? "";

    public decimal GetProductPriceByName(string canonicalId) => FindOffer(canonicalId)?.Price ?? 0;

    [Unused]
    public string GetLocalizedProductPriceString(string productId)
    {
        var product = GetCachedProduct(productId);
        if (product == null)
        {
            Log.Warning($"[IAP] Product not found for {productId} in the GetLocalizedProductPriceString");
        }

        return product?.PriceText ?? "";
    }

    [Unused]
    public decimal GetProductPrice(string productId)
    {
        var product = GetCachedProduct(productId);
        if (product == null)
        {
            Log.Error($"[IAP] Product not found for {productId} in the GetProduct Price");
        }

        return product?.Price ?? 0;
    }

    /// <summary>The product as offered by the store. Null if it is unknown.</summary>
    /// <param name="productId">The store's ID of the product.</param>
    public StoreProduct? GetCachedProduct(string productId) => offers.Find(offer => offer.StoreSpecificId == productId);

    protected override void OnEnabled() =>
        Subscribe(OnFocusChanged, on => Object.Stage!.FocusChanged += on, off => Object.Stage!.FocusChanged -= off);

    protected override void OnDisabled() => retry = null;

    protected override void OnDestroyed()
    {
        if (_store != null)
        {
            Unsubscribe(_store);
        }
    }

    private static void Notify(Action? listeners)
    {
        // Call each listener separately, so that an exception in one doesn't keep the others from being called.
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            LogService.Try(listener);
        }
    }

    private static void Notify<T>(Action<T>? listeners, T argument)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            LogService.Try(() => listener(argument));
        }
    }

    private static void Notify<T1, T2>(Action<T1, T2>? listeners, T1 first, T2 second)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            LogService.Try(() => listener(first, second));
        }
    }

    private void Subscribe(StoreController store)
    {
        store.ProductsFetched += OnProductsFetched;
        store.ProductsFetchFailed += OnProductsFetchFailed;
        store.PurchasesFetched += OnPurchasesFetched;
        store.PurchasesFetchFailed += OnPurchasesFetchFailed;
        store.PurchasePending += OnPurchasePending;
        store.PurchaseFailed += OnPurchaseFailed;
        store.PurchaseConfirmed += OnPurchaseConfirmed;
        store.ConfirmationFailed += OnConfirmationFailed;
        store.SheetClosed += FetchPurchases;
    }

    private void Unsubscribe(StoreController store)
    {
        store.ProductsFetched -= OnProductsFetched;
        store.ProductsFetchFailed -= OnProductsFetchFailed;
        store.PurchasesFetched -= OnPurchasesFetched;
        store.PurchasesFetchFailed -= OnPurchasesFetchFailed;
        store.PurchasePending -= OnPurchasePending;
        store.PurchaseFailed -= OnPurchaseFailed;
        store.PurchaseConfirmed -= OnPurchaseConfirmed;
        store.ConfirmationFailed -= OnConfirmationFailed;
        store.SheetClosed -= FetchPurchases;
    }

    private ProductDetails? Find(string canonicalId) =>
        products.Find(product => string.Equals(product.name, canonicalId, StringComparison.OrdinalIgnoreCase));

    private ProductDetails? FindByStoreId(string productId) => products.Find(product => product.HasStoreId(productId));

    private StoreProduct? FindOffer(string canonicalId)
    {
        var name = Find(canonicalId)?.name;
        var offer = offers.Find(offer => string.Equals(offer.Id, name, StringComparison.OrdinalIgnoreCase));
        if (offer == null)
        {
            Log.Warning($"[IAP] Product not found for canonicalId: {canonicalId}");
        }

        return offer;
    }

    private void FailPurchase(string canonicalId, string reason, string warning)
    {
        Notify(onPurchaseFailed, canonicalId, reason);
        Log.Warning($"[IAP] {warning}");
    }

    private void Fail(string message)
    {
        hasFailed = true;
        Notify(onInitializeFailed, message);
        Log.Warning($"[IAP] {message}");
    }

    private void OnProductsFetched(IReadOnlyList<StoreProduct> fetched)
    {
        offers = [.. fetched];
        AreProductsReady = true;
        Log.Info($"[IAP] Products fetched: {fetched.Count}");
        Notify(onProductsFetched);
        _store!.FetchPurchases();
    }

    private void OnProductsFetchFailed(string reason) => Fail($"Products fetch failed: {reason}");

    private void OnPurchasesFetchFailed(string message) => Fail($"Purchases fetch failed: {message}");

    private void OnFocusChanged(bool isFocused)
    {
        if (isFocused && IsConnected && AreProductsReady)
        {
            FetchPurchases();
            Log.Info("[IAP] FetchPurchases called on application focus");
        }
    }

    private void FetchPurchases() => _store!.FetchPurchases();
}
