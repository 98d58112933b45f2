/*
 * Connects the client to the platform's purchase module. Loading the economy's products is the one
 * operation that reaches the platform: it passes a callback object, awaits that object's task and
 * receives the products parsed from JSON bytes. The other operations return a failed task from
 * Disabled. Independently of these calls, a delegate registered in the constructor turns the
 * platform's purchase callbacks into this class's events.
 */
using System.Text.Json;

namespace Skyloom.Joybay.IAP;

public sealed class IapUnit : PlatformUnit, IIapApi
{
    /// <summary>
    /// The delegate keeps a reference to this unit and raises its events, so it is registered once,
    /// here.
    /// </summary>
    public IapUnit(PlatformObject iap)
        : base(iap) => iap.Call("setDelegate", JniConstants.Sig.SetIapDelegate, new IapCallbacksDelegateProxy(this));

    public event Action<IapPurchase>? PurchaseCompleted;

    public event Action<string, int>? PurchaseFailed;

    public event Action<string>? ValidationLimitExceeded;

    public Task<IReadOnlyCollection<IapProduct>> LoadProducts(string[] productIds) =>
        Disabled<IReadOnlyCollection<IapProduct>>();

    public Task<PurchaseResult> Purchase(string productId, GoogleIapStrategy strategy) => Disabled<PurchaseResult>();

    public Task<PurchaseResult> PurchaseWithInvoice(IapBundle bundle, GoogleIapStrategy strategy) =>
        Disabled<PurchaseResult>();

    /// <summary>
    /// The bool is only a type argument for Disabled; no value is ever produced.
    /// </summary>
    public Task ClearOwnedPurchases() => Disabled<bool>();

    public Task<IReadOnlyCollection<IapPurchase>> RestorePurchases() => Disabled<IReadOnlyCollection<IapPurchase>>();

    public async Task<IReadOnlyCollection<IapProduct>> LoadProductsForEconomy()
    {
        // Each call gets its own callback object, so simultaneous loads don't share a result.
        var callback = new ProductsCallbackProxy();
        Platform.Call("loadProductsForEconomyAsync", JniConstants.Sig.ByteArrayCallback, callback);
        return await callback.Task;
    }

    /// <summary>
    /// Returns a failed task instead of throwing, so the exception appears when the caller awaits.
    /// A caller that drops the task doesn't notice it.
    /// </summary>
    private static Task<T> Disabled<T>() =>
        Task.FromException<T>(new NotImplementedException("Skyloom IAP module is disabled in this release."));

    private sealed class ProductsCallbackProxy()
        : CallbackProxy<IReadOnlyCollection<IapProduct>>(JniConstants.Proxy.ByteArrayCallback)
    {
        /// <summary>
        /// A null response and unreadable JSON both give an empty collection, so the caller sees no
        /// exception. Only the log tells these cases from a shop without products.
        /// </summary>
        protected override IReadOnlyCollection<IapProduct> Read(object?[] response)
        {
            if (response[0] is not byte[] bytes)
            {
                SkyloomEngineLogging.Warning("[IAP] LoadProducts callback: null result");
                return [];
            }

            SkyloomEngineLogging.Info($"[IAP] LoadProducts callback: {bytes.Length} bytes");
            try
            {
                return ParseProducts(bytes);
            }
            catch (Exception exception)
            {
                SkyloomEngineLogging.Exception(exception, "[IAP] Failed to parse products: ");
                return [];
            }
        }

        private static IReadOnlyCollection<IapProduct> ParseProducts(byte[] bytes)
        {
            // The elements are readable only until the document is disposed at the end of this
            // method. The spread below therefore has to build the whole list here; returning the
            // lazy Select would fail when it was enumerated.
            using var json = JsonDocument.Parse(bytes);
            SkyloomEngineLogging.Info($"[IAP] Products JSON: {json.RootElement}");
            return json.RootElement.ValueKind == JsonValueKind.Array
                ? [.. json.RootElement.EnumerateArray().Select(ToProduct)]
                : [];
        }

        /// <summary>
        /// GetProperty throws if a name is missing, and Read catches that for the whole reply, so
        /// one incomplete product empties the list. ToString also accepts other kinds of values: a
        /// price of 1.5 becomes "1.5".
        /// </summary>
        private static IapProduct ToProduct(JsonElement product) =>
            new(
                product.GetProperty("id").ToString(),
                product.GetProperty("title").ToString(),
                product.GetProperty("description").ToString(),
                product.GetProperty("price").ToString()
            );
    }

    private sealed class IapCallbacksDelegateProxy : ClientProxy
    {
        public IapCallbacksDelegateProxy(IapUnit unit)
            : base(JniConstants.Proxy.IapCallbacksDelegate)
        {
            On("iapPurchaseCompleted", arguments =>
            {
                var product = (string)arguments[0]!;
                SkyloomEngineLogging.Info($"[IAP] Purchase completed: {product}");
                // The callback supplies only the product and the token. The order ID, the time and
                // the acknowledged flag are fixed here and say nothing about the individual
                // purchase. The token goes to the handlers but not into the log line above.
                unit.PurchaseCompleted?.Invoke(new(product, null, (string)arguments[1]!, 0, IsAcknowledged: true));
            });
            On("iapPurchaseFailed", arguments =>
            {
                var product = (string)arguments[0]!;
                // The fallback applies if the second argument is null or not a platform object,
                // and also if its message is null.
                var message = (arguments[1] as PlatformObject)?.CallByName("getMessage") ?? "Unknown error";
                SkyloomEngineLogging.Error($"[IAP] Purchase failed: {product} — {message}");
                // The code is -1 for every failure; the message appears only in the log.
                unit.PurchaseFailed?.Invoke(product, -1);
            });
            On("iapPurchaseValidationLimitExceeded", arguments =>
            {
                var product = (string)arguments[0]!;
                SkyloomEngineLogging.Warning($"[IAP] Validation limit exceeded: {product}");
                unit.ValidationLimitExceeded?.Invoke(product);
            });
            // These two callbacks are accepted and ignored. LoadProductsForEconomy gets its
            // products through its own callback object.
            On("iapProductsLoaded", _ => { });
            On("iapPurchaseRestored", _ => { });
        }
    }
}
