/*
 * Simulates a store on the player's device: it offers the configured products, sells them through
 * a payment dialog and keeps the orders in a file. Calls pass through RespondLater, which waits
 * and then raises the event that Purchaser listens to. Sell creates an order, TakePayment moves a
 * deferred one to Pending, and Confirm moves it to Confirmed. Each of these changes is written to
 * the disk before its event is raised, so that no state is announced that couldn't be saved.
 * Connect and then FetchProducts must have completed before Purchase can succeed, because a sale
 * needs both the connection and the catalogue.
 */
using System.Security.Cryptography;
using System.Text;
using Lexora.LocalBackend;

namespace Vex.Purchaser;

/// <summary>
/// The local store. Except for <see cref="Connect"/>, it responds to calls by events, which are raised on the main
/// thread after the call has returned.
/// </summary>
public sealed class StoreController : Component
{
    private readonly LocalStore store = new(Path.Combine(Files.DataFolder, "store.json"), static line =>
        Log.Error($"[LocalStore] {line}")
    );
    /// <summary>
    /// Replaced as a whole by each successful FetchProducts. While it is empty, Purchase fails with
    /// ProductUnavailable and ReportSale finds nothing to report.
    /// </summary>
    private List<(ProductDetails Details, StoreProduct Offer)> catalogue = [];
    /// <summary>
    /// Set once by Connect and never reset, so a store that is switched off in the settings later
    /// stays connected until it is created anew.
    /// </summary>
    private bool isConnected;

    /// <summary>
    /// Completes when all started writes to the disk have ended. Until then, the orders in memory are out of date.
    /// </summary>
    private Task pendingWrites = Task.CompletedTask;

    public event Action<IReadOnlyList<StoreProduct>>? ProductsFetched;

    public event Action<string>? ProductsFetchFailed;

    public event Action<StoreOrders>? PurchasesFetched;

    public event Action<string>? PurchasesFetchFailed;

    /// <summary>
    /// Raised when an order has been paid. The store keeps reporting it until <see cref="ConfirmPurchase"/> is called.
    /// </summary>
    public event Action<StoreOrder>? PurchasePending;

    public event Action<FailedOrder>? PurchaseFailed;

    public event Action<StoreOrder>? PurchaseConfirmed;

    /// <summary>
    /// Raised if the confirmation of an order couldn't be saved. The store will report the order again.
    /// </summary>
    public event Action<StoreOrder>? ConfirmationFailed;

    /// <summary>Raised when the payment dialog has been closed, whatever the result.</summary>
    public event Action? SheetClosed;

    public LocalStoreSettings Settings => ConfigController.ConfigNullChecker(ref field);

    /// <exception cref="InvalidOperationException">The store is switched off in the settings.</exception>
    public async Task Connect()
    {
        await Delay(Settings.delay, Time.Real);
        if (Settings.isOff)
        {
            throw new InvalidOperationException("The store is switched off");
        }

        if (isConnected)
        {
            return;
        }

        // Set this before the first await below, so that another call of Connect returns above
        // instead of processing the same deferred orders twice.
        isConnected = true;

        // Complete the payments that were deferred in earlier sessions. If one can't be saved, retry it later.
        foreach (var order in GetOrders(LocalStore.OrderState.Deferred))
        {
            // Success raises no event here, because the order is now Pending and the next
            // FetchPurchases reports it as such.
            if (!await TakePayment(order.TransactionId))
            {
                // Not awaited, so that an order that can't be saved doesn't hold up the
                // connection. PurchasePending is raised once a retry succeeds.
                ProcessDeferredPayment(order.TransactionId).Forget();
            }
        }
    }

    public void FetchProducts(IReadOnlyList<ProductDetails> products) =>
        RespondLater(() =>
        {
            if (!isConnected)
            {
                ProductsFetchFailed?.Invoke($"{PurchaseFailureReason.StoreNotConnected}");
                return;
            }

            catalogue = [.. products.Select(product => (product, CreateProduct(product)))];
            ProductsFetched?.Invoke([.. catalogue.Select(static product => product.Offer)]);
        });

    public void FetchPurchases() =>
        RespondLater(async () =>
        {
            // WhenAny waits for the writes to end but doesn't throw if one of them failed. The
            // failure is handled by the method that started the write, and the orders are still
            // reported here.
            await Task.WhenAny(pendingWrites);
            if (isConnected)
            {
                // Confirmed consumables are left out, because they are used up and not owned. For
                // example, a confirmed coin pack isn't reported again, but a confirmed
                // non-consumable is reported at each fetch.
                PurchasesFetched?.Invoke(
                    new(
                        [
                            .. GetOrders(LocalStore.OrderState.Confirmed)
                                .Where(static order => !order.IsConsumable)
                                .Select(ToStoreOrder),
                        ],
                        [.. GetOrders(LocalStore.OrderState.Pending).Select(ToStoreOrder)],
                        [.. GetOrders(LocalStore.OrderState.Deferred).Select(ToStoreOrder)]
                    )
                );
            }
            else
            {
                PurchasesFetchFailed?.Invoke($"{PurchaseFailureReason.StoreNotConnected}");
            }
        });

    /// <summary>Opens the payment dialog.</summary>
    /// <param name="id">The game's name for the product.</param>
    public void Purchase(string id) =>
        RespondLater(() =>
        {
            // If no product has this name, Find returns a tuple of two nulls. The offer's ID is
            // then null too, which GetFailureReason turns into ProductUnavailable, so the offer
            // can't be null after this check.
            var (details, offer) = catalogue.Find(product => product.Details.name == id);
            if (GetFailureReason(offer?.StoreSpecificId) is { } reason)
            {
                Fail(offer?.StoreSpecificId, reason, "Refused by the store");
                return;
            }

            if (PopUpsManager.ShowPopUp<PurchaseSheet>() is { } sheet)
            {
                // The details are captured when the dialog opens, so the choice applies to the
                // product shown even if the catalogue is replaced meanwhile.
                sheet.Initialize(id, offer!, choice => RespondLater(() => HandleChoice(details, choice)));
            }
            else
            {
                Fail(
                    offer!.StoreSpecificId,
                    PurchaseFailureReason.PurchasingUnavailable,
                    "The payment dialog can't be opened"
                );
            }
        });

    /// <summary>Confirms to the store that the game has received an order.</summary>
    public void ConfirmPurchase(StoreOrder order) => RespondLater(() => Confirm(order));

    /// <summary>
    /// The connection, the catalogue and the running payments belong to this component, so it has
    /// to outlive a change of scene.
    /// </summary>
    protected override void OnCreated() => Object.StaysAcrossScenes = true;

    private async Task Confirm(StoreOrder order)
    {
        try
        {
            // The sale is reported and PurchaseConfirmed raised only after this write. If it fails
            // twice and then succeeds, the sale is reported once.
            await WriteInBackground(() => store.ChangeState(order.TransactionId, LocalStore.OrderState.Confirmed));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ConfirmationFailed?.Invoke(order);
            return;
        }

        ReportSale(order);
        PurchaseConfirmed?.Invoke(order);
    }

    private async Task HandleChoice(ProductDetails product, PurchaseSheet.Choice choice)
    {
        var id = product.GetRuntimeStoreSpecificId();
        if (choice == PurchaseSheet.Choice.Cancel)
        {
            Fail(id, PurchaseFailureReason.UserCancelled, "Cancelled by the player");
        }
        else if (Settings.failure is { } reason)
        {
            Fail(id, reason, "Simulated by the settings");
        }
        else
        {
            // Product types other than NonConsumable are all sold as consumable. Choices other
            // than Buy and Cancel create an order that is paid later.
            await Sell(
                id,
                product.productType != ProductType.NonConsumable,
                isPaid: choice == PurchaseSheet.Choice.Buy
            );
        }

        // Raised after Sell has saved the order, because Purchaser responds by fetching the orders
        // and should find the new one among them.
        SheetClosed?.Invoke();
    }

    private async Task Sell(string productId, bool isConsumable, bool isPaid)
    {
        LocalStore.Order order;
        try
        {
            order = await WriteInBackground(() => store.Buy(productId, isConsumable, isPaid));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Fail(productId, PurchaseFailureReason.PurchasingUnavailable, exception.Message);
            return;
        }

        if (isPaid)
        {
            PurchasePending?.Invoke(ToStoreOrder(order));
        }
        else
        {
            // Not awaited, so that the dialog counts as closed now and not only when the payment
            // arrives.
            ProcessDeferredPayment(order.TransactionId).Forget();
        }
    }

    /// <summary>
    /// Waits before each attempt, including the first, and repeats until the payment is saved. The
    /// order is looked up afterwards by its transaction ID, which must occur exactly once, since
    /// Single throws otherwise.
    /// </summary>
    private async Task ProcessDeferredPayment(string transactionId)
    {
        do
        {
            await Delay(Settings.laterDelay, Time.Real);
        } while (!await TakePayment(transactionId));

        PurchasePending?.Invoke(ToStoreOrder(store.Orders.Single(order => order.TransactionId == transactionId)));
    }

    /// <summary>
    /// Marks an order as paid. Returns false if the change can't be saved. The order then remains unpaid.
    /// </summary>
    private async Task<bool> TakePayment(string transactionId)
    {
        try
        {
            await WriteInBackground(() => store.ChangeState(transactionId, LocalStore.OrderState.Pending));
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[Store] Failed to save the payment of {transactionId}. Retrying later: {exception.Message}");
            return false;
        }
    }

    /// <summary>
    /// Reports each catalogue product in the order to analytics. Try contains an exception, so that
    /// the caller still raises PurchaseConfirmed.
    /// </summary>
    private void ReportSale(StoreOrder order)
    {
        foreach (var (_, offer) in catalogue.Where(product => order.ProductIds.Contains(product.Offer.StoreSpecificId)))
        {
            LogService.Try(() =>
                AnalyticsController.Instance.SendPurchase(offer.StoreSpecificId, offer.Price, offer.Currency)
            );
        }
    }

    /// <summary>
    /// Returns null if the product can be sold. The cases are checked from top to bottom, so an
    /// unknown product is reported as ProductUnavailable even when offline. A deferred or pending
    /// order blocks another purchase of the same product until it is confirmed.
    /// </summary>
    private PurchaseFailureReason? GetFailureReason(string? productId) =>
        productId switch
        {
            null => PurchaseFailureReason.ProductUnavailable,
            _ when !isConnected => PurchaseFailureReason.StoreNotConnected,
            _ when !NetworkManager.IsNetworkAvailable => PurchaseFailureReason.PurchasingUnavailable,
            _ when store.Orders.Any(order =>
                    order.ProductId == productId && order.State != LocalStore.OrderState.Confirmed
                ) => PurchaseFailureReason.ExistingPurchasePending,
            _ => null,
        };

    /// <summary>
    /// The list of products is empty if the ID is unknown, so listeners can't rely on a first
    /// element.
    /// </summary>
    private void Fail(string? productId, PurchaseFailureReason reason, string details) =>
        PurchaseFailed?.Invoke(new(productId == null ? [] : [productId], reason, details));

    /// <summary>
    /// Returns a new list, so that callers such as Connect can change order states while going
    /// through it.
    /// </summary>
    private List<LocalStore.Order> GetOrders(LocalStore.OrderState state) =>
        [.. store.Orders.Where(order => order.State == state)];

    private StoreProduct CreateProduct(ProductDetails product)
    {
        var item = ConfigController.Instance.GetConfig<ShopCollection>().GetItemByName(product.name);
        // A product without a shop item gets a base price of 0 instead of causing an error.
        var price = StorePrice.Of((decimal)(item?.priceInUSD ?? 0), Settings.Region);
        return new(product.name, product.GetRuntimeStoreSpecificId(), price.Amount, price.Currency, price.Text);
    }

    /// <summary>Converts an order, with a receipt in the format that <see cref="Purchaser"/> reads.</summary>
    private static StoreOrder ToStoreOrder(LocalStore.Order order)
    {
        // The inner JSON is written first, because the payload stores it as a string and the
        // signature is the hash of exactly that text. The time is that of the conversion, so
        // identify an order by its transaction ID, not by its receipt.
        var json = JsonRecord.Write(
            new Purchaser.GooglePayloadJson
            {
                orderId = order.TransactionId,
                productId = order.ProductId,
                purchaseTime = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds(),
            }
        );
        var receipt = new Purchaser.GoogleReceiptWrapper
        {
            Store = "local",
            TransactionID = order.TransactionId,
            Payload = new()
            {
                json = json,
                signature = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(json))),
            },
        };
        return new(order.TransactionId, [order.ProductId], JsonRecord.Write(receipt));
    }

    /// <summary>Writes to the disk on a worker thread.</summary>
    private Task<T> WriteInBackground<T>(Func<T> write)
    {
        var result = Frame.OnWorker(write);
        // Adds the write to those still running: after writes A and B, the task ends only when
        // both have. The caller gets its own task, and with it the result or exception of its
        // write alone.
        pendingWrites = Task.WhenAll(pendingWrites, result);
        return result;
    }

    /// <summary>
    /// Wraps synchronous responses. The lambda returns a task, so this calls the overload below and
    /// not itself.
    /// </summary>
    private void RespondLater(Action respond) =>
        RespondLater(() =>
        {
            respond();
            return Task.CompletedTask;
        });

    private void RespondLater(Func<Task> respond)
    {
        // Returns to the caller at once. Nobody awaits the response, so errors that callers should
        // know about must be raised as events.
        DelayAndRespond().Forget();

        async Task DelayAndRespond()
        {
            await Delay(Settings.delay, Time.Real);
            await respond();
        }
    }
}
