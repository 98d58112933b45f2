namespace Vex.Purchaser;

/// <summary>
/// The game's way to the store: starts purchases, and tells what became of them. What is paid for stands on a list on the disk
/// before the store hears that it can close the order, and leaves that list in the same write that brings the goods.
/// </summary>
public sealed partial class Purchaser : SceneSingleton<Purchaser>
{
    /// <summary>Set when <see cref="Initialize"/> begins.</summary>
    private StoreController? _store;

    private List<ProductDetails> products = [];
    private List<StoreProduct> offers = [];
    private bool isFetchRequested;
    private bool hasFailed;

    /// <summary>The store itself.</summary>
    public StoreController? Store { get; init; }

    public Action? onConnected { get; set; }

    public Action? onProductsFetched { get; set; }

    /// <summary>Something is new about the player's orders.</summary>
    public Action? onPurchasesFetched { get; set; }

    /// <summary>Told of any failure of the start or the catalogue, and of a lost connection.</summary>
    public Action<string>? onInitializeFailed { get; set; }

    public Action<string>? onPurchaseStarted { get; set; }

    public Action<string>? onPurchaseSucceeded { get; set; }

    /// <summary>Told the product and the reason.</summary>
    public Action<string, string>? onPurchaseFailed { get; set; }

    /// <summary>The player has ordered, and pays later.</summary>
    public Action<string>? onPurchaseDeferred { get; set; }

    public Action<PurchaseSucceededData>? onPurchaseSucceededWithData { get; set; }

    /// <summary>Told of every product that turns out to be the player's, with its order.</summary>
    public Action<string, StoreOrder?>? onProductGrant { get; set; }

    public bool IsConnected { get; private set; }

    public bool AreProductsReady { get; private set; }

    public bool ArePurchasesChecked { get; private set; }

    /// <summary>The last try to reach the store has failed, and there is nothing to buy.</summary>
    public bool IsStoreUnavailable => hasFailed && !AreProductsReady;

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
            Log.Exception(exception, "[IAP] The store can't be connected to");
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

    /// <summary>Asks for the products and their prices, as soon as there is a store to ask.</summary>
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
            (lastPurchasedName, lastPurchasedProductId) = (product.name, product.googlePlayId);
            RecordOrderedItem(product);
            Notify(onPurchaseStarted, canonicalId);
            Log.Info($"[IAP] PurchaseProduct(canonicalId: {canonicalId})");
            _store!.Purchase(product.name);
        }
    }

    /// <summary>This store brings back by itself what is the player's.</summary>
    public void RestorePurchases(Action<bool, string> callback) =>
        Log.Info("[IAP] RestorePurchases is only relevant on Apple platforms.");

    public string GetLocalizedProductPriceStringByName(string canonicalId) => OfferFor(canonicalId)?.PriceText ?? "";

    public string GetProductLocaleCurrencyCodeByName(string canonicalId) => OfferFor(canonicalId)?.Currency ?? "";

    public decimal GetProductPriceByName(string canonicalId) => OfferFor(canonicalId)?.Price ?? 0;

    public string GetLocalizedProductPriceString(string productId)
    {
        var product = GetCachedProduct(productId);
        if (product == null)
        {
            Log.Warning($"[IAP] Product not found for {productId} in the GetLocalizedProductPriceString");
        }

        return product?.PriceText ?? "";
    }

    public decimal GetProductPrice(string productId)
    {
        var product = GetCachedProduct(productId);
        if (product == null)
        {
            Log.Error($"[IAP] Product not found for {productId} in the GetProduct Price");
        }

        return product?.Price ?? 0;
    }

    /// <param name="productId">The store's own name of it.</param>
    public StoreProduct? GetCachedProduct(string productId) => offers.Find(offer => offer.StoreSpecificId == productId);

    protected override void OnEnabled() => Object.Stage!.FocusChanged += OnFocusChanged;

    protected override void OnDisabled()
    {
        Object.Stage!.FocusChanged -= OnFocusChanged;
        retry = null;
    }

    protected override void OnDestroyed()
    {
        if (_store != null)
        {
            Unsubscribe(_store);
        }
    }

    private static void Notify(Action? listeners)
    {
        // One that fails keeps nothing from the others.
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            LogService.Try(listener);
        }
    }

    private static void Notify<T>(Action<T>? listeners, T news)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            LogService.Try(() => listener(news));
        }
    }

    private static void Notify<T1, T2>(Action<T1, T2>? listeners, T1 news, T2 more)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            LogService.Try(() => listener(news, more));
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

    private StoreProduct? OfferFor(string canonicalId)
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
