/*
 * Registers the enabled shop items with Purchaser and turns its events into a simpler state.
 * Initialize attaches the handlers and starts the connection without waiting for it; the outcome
 * arrives later as OnInitialized or OnFailedToInitialize. Purchase events set and clear the static
 * IsPurchaseInProgress flag. RetryConnection goes through the same path again, so Initialize has
 * to be repeatable.
 */
namespace Lexora.Services;

/// <summary>
/// Connects to the store with the products of the shop, and tracks whether a purchase is in progress.
/// </summary>
public sealed class IAPService : SceneSingleton<IAPService>, IService
{
    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    /// <summary>Whether a purchase has been started and the store hasn't responded yet.</summary>
    public static bool IsPurchaseInProgress { get; private set; }

    private ShopCollection _shopCollection => ConfigController.ConfigNullChecker(ref field);

    public void Initialize()
    {
        Log.Info("[IAP] IAPService Initializing");
        var store = Purchaser.Instance;
        // Removes handlers left from an earlier call, which would otherwise run twice per event
        // after a retry. Removing a handler that isn't attached does nothing.
        Unsubscribe(store);
        // The flag is static and may still be set from a purchase that got no response, so each
        // start clears it.
        SetProgress(false, "start");
        store.onInitializeFailed += OnInitializeFailed;
        store.onConnected += OnConnected;
        store.onPurchaseStarted += OnPurchaseStarted;
        store.onPurchaseSucceeded += OnPurchaseEnded;
        store.onPurchaseDeferred += OnPurchaseEnded;
        store.onPurchaseFailed += OnPurchaseFailed;
        store
            .Initialize([
                .. _shopCollection
                    .GetItems()
                    .Where(static item => item.enabled)
                    .Select(static item => new ProductDetails(item.name, item.productId, item.productType)),
            ])
            .Forget();
    }

    /// <summary>Connects again if the store was unavailable.</summary>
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
        store.onPurchaseStarted -= OnPurchaseStarted;
        store.onPurchaseSucceeded -= OnPurchaseEnded;
        store.onPurchaseDeferred -= OnPurchaseEnded;
        store.onPurchaseFailed -= OnPurchaseFailed;
    }

    private void OnConnected()
    {
        // Detaches itself, so OnInitialized is raised once per Initialize call, even if the store
        // connects again later. The failure handler stays attached.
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

    private static void OnPurchaseStarted(string id) => SetProgress(true, $"started: {id}");

    /// <summary>
    /// Also handles deferred purchases: payment is still outstanding, but the store has responded,
    /// so the player is no longer in a running purchase.
    /// </summary>
    private static void OnPurchaseEnded(string id) => SetProgress(false, $"ended: {id}");

    private static void OnPurchaseFailed(string id, string reason) => SetProgress(false, $"failed: {id}");

    private static void SetProgress(bool isInProgress, string reason)
    {
        // Repeated reports of the same state are dropped, which keeps the log to real changes.
        if (IsPurchaseInProgress != isInProgress)
        {
            IsPurchaseInProgress = isInProgress;
            Log.Info($"[IAP] IsPurchaseInProgress = {isInProgress} ({reason})");
        }
    }
}
