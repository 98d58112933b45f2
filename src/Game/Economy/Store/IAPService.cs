namespace Lexora.Services;

/// <summary>Opens the store with what the shop sells, and knows whether a purchase is under way.</summary>
public sealed class IAPService : SceneSingleton<IAPService>, IService
{
    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    /// <summary>Whether the store has been asked for something and has not answered yet.</summary>
    public static bool IsPurchaseInProgress { get; private set; }

    private ShopCollection _shopCollection => ConfigController.ConfigNullChecker(ref field);

    public void Initialize()
    {
        Log.Info("[IAP] IAPService Initializing");
        var store = Purchaser.Instance;
        Unsubscribe(store);
        SetProgress(false, "start");
        store.onInitializeFailed += OnInitializeFailed;
        store.onConnected += OnConnected;
        store.onPurchaseStarted += Started;
        store.onPurchaseSucceeded += OnPurchaseEnded;
        store.onPurchaseDeferred += OnPurchaseEnded;
        store.onPurchaseFailed += Failed;
        store
            .Initialize([
                .. _shopCollection
                    .GetItems()
                    .Where(static item => item.enabled)
                    .Select(static item => new ProductDetails(item.name, item.productId, item.productType)),
            ])
            .Forget();
    }

    /// <summary>Gives a store another chance that couldn't be reached.</summary>
    public void RetryConnection()
    {
        if (Purchaser.Instance.IsStoreUnavailable)
        {
            Initialize();
            Purchaser.Instance.FetchProducts();
        }
    }

    private void Unsubscribe(Purchaser store)
    {
        store.onInitializeFailed -= OnInitializeFailed;
        store.onConnected -= OnConnected;
        store.onPurchaseStarted -= Started;
        store.onPurchaseSucceeded -= OnPurchaseEnded;
        store.onPurchaseDeferred -= OnPurchaseEnded;
        store.onPurchaseFailed -= Failed;
    }

    private void OnConnected()
    {
        Purchaser.Instance.onConnected -= OnConnected;
        LogService.Log("[IAP] IAPService Initialized");
        OnInitialized?.Invoke();
    }

    private void OnInitializeFailed(string message)
    {
        Purchaser.Instance.onInitializeFailed -= OnInitializeFailed;
        Log.Warning($"[IAP] Failed to initialize: {message}");
        OnFailedToInitialize?.Invoke();
    }

    private static void Started(string id) => SetProgress(true, $"started: {id}");

    private static void OnPurchaseEnded(string id) => SetProgress(false, $"ended: {id}");

    private static void Failed(string id, string reason) => SetProgress(false, $"failed: {id}");

    private static void SetProgress(bool isInProgress, string reason)
    {
        if (IsPurchaseInProgress != isInProgress)
        {
            IsPurchaseInProgress = isInProgress;
            Log.Info($"[IAP] IsPurchaseInProgress = {isInProgress} ({reason})");
        }
    }
}
