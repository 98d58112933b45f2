namespace Vex.Purchaser;

/// <content>Processes the store's orders and delivers them.</content>
public sealed partial class Purchaser
{
    /// <summary>
    /// Seconds until the first retry if an order couldn't be saved or confirmed. Doubles with each retry.
    /// </summary>
    private const double InitialRetryDelay = 5;
    private const double MaxRetryDelay = 600;

    /// <summary>Deferred orders that have been reported in this run.</summary>
    private readonly HashSet<string> _seenDeferredOrders = [];

    /// <summary>Store IDs of products that the player has ordered but not paid yet.</summary>
    private List<string> unpaid = [];

    /// <summary>The scheduled retry; null if there is none.</summary>
    private Routine? retry;
    private double retryDelay = InitialRetryDelay;

    /// <summary>Store ID of the product that is being purchased, or empty.</summary>
    private string lastPurchasedProductId = "";

    /// <summary>The game's name for the product that is being purchased, or empty.</summary>
    private string lastPurchasedName = "";

    /// <summary>Whether the managers that deliver purchases are ready. Until then, purchases stay pending.</summary>
    public bool CanDeliver
    {
        get;
        set
        {
            field = value;
            if (value)
            {
                DeliverPendingOrders();
            }
        }
    }

    /// <summary>
    /// Whether the player has ordered the product but not paid yet. The store accepts no second order until then.
    /// </summary>
    public bool IsAwaitingPayment(string canonicalId) =>
        Find(canonicalId) is { } product && unpaid.Exists(product.HasStoreId);

    private static PlayerSave Save => PlayerSave.Instance;

    private static List<PendingPurchase> PendingPurchases => Save.PendingPurchases?.orders ?? [];

    private static List<PendingPurchase> Ordered => Save.PendingPurchases?.ordered ?? [];

    /// <summary>
    /// Saves the rewards that the shop offers now, because they can change before the order is paid. If an earlier
    /// order of the product is still unpaid, its saved rewards are kept.
    /// </summary>
    private void RecordOrderedItem(ProductDetails product)
    {
        if (!IsAwaitingPayment(product.name))
        {
            Ordered.RemoveAll(order => product.HasStoreId(order.productId));
            Ordered.Add(
                CreatePendingPurchase(product.GetRuntimeStoreSpecificId(), PurchaseContextService.CurrentContext)
            );
            Save.SaveToLocal();
        }
    }

    private void OnPurchasePending(StoreOrder order)
    {
        Log.Info($"[IAP] OnPurchasePending: {order.ProductIds.Count} products");
        unpaid.RemoveAll(order.ProductIds.Contains);
        if (TryRecordOrder(order))
        {
            _store!.ConfirmPurchase(order);
            return;
        }

        // Report the order as deferred, so that the player doesn't have to wait for it. The store keeps reporting the
        // order until it is confirmed, so saving it can be retried.
        Log.Error($"[IAP] Failed to save {order}. Retrying later");
        NotifyDeferred(order);
        ScheduleRetry();
    }

    /// <summary>Fetches all orders again after a delay, unless a retry is already scheduled.</summary>
    private void ScheduleRetry() =>
        retry ??= Run(async token =>
        {
            await Frame.Delay(retryDelay, Time.Real, token);
            retry = null;
            retryDelay = Math.Min(2 * retryDelay, MaxRetryDelay);
            FetchPurchases();
        });

    /// <summary>
    /// Saves a paid order as pending. Returns whether it is on the disk or has already been delivered.
    /// </summary>
    private bool TryRecordOrder(StoreOrder order)
    {
        if (
            Save.HasTransaction(order.TransactionId)
            || PendingPurchases.Exists(pending => pending.transactionId == order.TransactionId)
        )
        {
            return true;
        }

        var purchases = order
            .ProductIds.Select(id =>
                (
                    Ordered.Find(ordered => ordered.productId == id)
                    ?? CreatePendingPurchase(id, PurchaseContext.Unknown)
                ) with
                {
                    transactionId = order.TransactionId,
                }
            )
            .ToList();
        PendingPurchases.AddRange(purchases);
        if (Save.SaveToLocalImmediate())
        {
            return true;
        }

        PendingPurchases.RemoveAll(purchases.Contains);
        return false;
    }

    private PendingPurchase CreatePendingPurchase(string productId, PurchaseContext context)
    {
        var name = FindByStoreId(productId)?.name ?? "";
        var offer = GetCachedProduct(productId);
        return new()
        {
            name = name,
            productId = productId,
            item = PurchasableItemResolver.ResolveWithCurrentOffer(name, productId),
            context = context,
            price = offer == null ? 0 : CurrencyUtils.ToMinorUnits(offer.Price, offer.Currency),
            currency = offer?.Currency ?? "",
        };
    }

    private void OnPurchaseConfirmed(StoreOrder order)
    {
        Log.Info($"[IAP] OnPurchaseConfirmed: {order.ProductIds.Count} products");
        retryDelay = InitialRetryDelay;
        CompleteOrder(order);
    }

    /// <summary>
    /// Delivers an order although its confirmation failed. The store will report the order again, so that the
    /// confirmation can be retried.
    /// </summary>
    private void OnConfirmationFailed(StoreOrder order)
    {
        Log.Warning($"[IAP] Failed to confirm {order}. Retrying later");
        CompleteOrder(order);
        ScheduleRetry();
    }

    private void CompleteOrder(StoreOrder order)
    {
        DeliverOrder(order.TransactionId, order);
        if (
            order.ProductIds.Contains(lastPurchasedProductId)
            && PendingPurchases.Exists(pending => pending.transactionId == order.TransactionId)
        )
        {
            // The order can't be delivered yet. Report it as deferred, because the loading popup would otherwise stay
            // open.
            NotifyDeferred(order);
        }

        EndPurchase(order);

        // Refresh the price buttons, because products whose deferred payment has arrived can be bought again.
        Notify(onPurchasesFetched);
    }

    /// <summary>Delivers all pending orders, for example of a run that was killed before it could do so.</summary>
    private void DeliverPendingOrders()
    {
        foreach (
            var transactionId in PendingPurchases.Select(static pending => pending.transactionId).Distinct().ToList()
        )
        {
            DeliverOrder(transactionId, order: null);
        }
    }

    /// <summary>
    /// Delivers an order exactly once, by saving its rewards and the record of its delivery in one write.
    /// </summary>
    /// <param name="order">
    /// The order as reported by the store; null if it is delivered later, for example in the next run.
    /// </param>
    private void DeliverOrder(string transactionId, StoreOrder? order)
    {
        var pending = PendingPurchases.FindAll(pending => pending.transactionId == transactionId);
        if (Save.HasTransaction(transactionId))
        {
            Log.Info($"[IAP] Skipping duplicate grant for transaction {transactionId}");
            Save.SaveAtomically(() => PendingPurchases.RemoveAll(pending.Contains));
            return;
        }

        if (!CanDeliver || pending.Count == 0)
        {
            return;
        }

        var items = pending.ConvertAll(static product =>
            product.item ?? PurchasableItemResolver.ResolveWithCurrentOffer(product.name, product.productId)
        );
        if (items.Contains(null))
        {
            Log.Warning(
                $"[IAP] invalid product id: {string.Join(", ", pending.Select(static product => product.productId))}"
            );
            return;
        }

        Save.SaveAtomically(() =>
        {
            PendingPurchases.RemoveAll(pending.Contains);
            Ordered.RemoveAll(ordered => pending.Exists(product => product.productId == ordered.productId));
            Save.RememberTransaction(transactionId);
            foreach (var (product, item) in pending.Zip(items))
            {
                Save.DeliverPurchase(() => Deliver(product, item!, order), transactionId);
            }
        });
    }

    private void Deliver(PendingPurchase product, IPurchasableItem item, StoreOrder? order)
    {
        Grant(product.productId, order, restored: false);
        Notify(onPurchaseSucceeded, item.Name);
        Log.Info(
            $"[IAP] OnPurchaseSucceeded: {item.Name} (storeId: {product.productId}, orderId: {product.transactionId})"
        );
        Notify(onPurchaseSucceededWithData, CreateSuccessData(product, item, order));
        Log.Info($"[IAP] OnPurchaseSucceededWithData: {product.productId} (orderId: {product.transactionId})");
    }

    private void OnPurchaseFailed(FailedOrder failed)
    {
        var reason = $"Purchase failed: {failed.Reason} - {failed.Details}";
        Log.Warning($"[IAP] OnPurchaseFailedEvent: {failed.ProductIds.Count} products");
        var requestedName = lastPurchasedName;
        var requestedProductId = lastPurchasedProductId;
        ResetCurrentPurchase();
        if (failed.ProductIds.Count == 0)
        {
            Log.Warning($"[IAP] failed purchase: {requestedProductId} - {reason}");
            Notify(onPurchaseFailed, requestedName ?? "", reason);
        }

        foreach (var id in failed.ProductIds)
        {
            var name = FindByStoreId(id)?.name;
            Log.Warning(
                name == null ? $"[IAP] invalid product id: {id}" : $"[IAP] failed purchase: {name} - {id} - {reason}"
            );
            Notify(onPurchaseFailed, name ?? "", reason);
        }
    }

    private void OnPurchasesFetched(StoreOrders orders)
    {
        ArePurchasesChecked = true;
        unpaid = [.. orders.Deferred.SelectMany(static order => order.ProductIds)];
        Log.Info(
            $"[IAP] Purchases fetched. Completed: {orders.Confirmed.Count}, Pending: {orders.Pending.Count}, Deferred: {orders.Deferred.Count}"
        );
        foreach (var order in orders.Confirmed)
        {
            Grant(order.ProductIds[0], order, restored: true);
        }

        foreach (var order in orders.Pending)
        {
            OnPurchasePending(order);
        }

        foreach (var order in orders.Deferred)
        {
            Log.Info($"[IAP] Deferred order found. TxId={order.TransactionId}, items={order.ProductIds.Count}");
            NotifyDeferred(order);
        }

        Notify(onPurchasesFetched);
    }

    /// <summary>Notifies listeners, once per run, of an order that will be delivered later.</summary>
    private void NotifyDeferred(StoreOrder order)
    {
        foreach (var id in order.ProductIds.Where(id => _seenDeferredOrders.Add($"{order.TransactionId}|{id}")))
        {
            if (FindByStoreId(id) is { } product)
            {
                Log.Info($"[IAP] OnPurchaseDeferred: {product.name} (storeId: {id}, orderId: {order.TransactionId})");
                if (product.name == lastPurchasedName)
                {
                    ResetCurrentPurchase();
                }

                Notify(onPurchaseDeferred, product.name);
            }
            else
            {
                Log.Warning($"[IAP] Deferred purchase with unknown product id: {id}");
            }
        }
    }

    /// <summary>Notifies listeners that a product was bought or restored. Doesn't grant the rewards.</summary>
    private void Grant(string productId, StoreOrder? order, bool restored)
    {
        if (FindByStoreId(productId) is not { } product)
        {
            Log.Warning($"[IAP] ProductEntry not found for {productId} (granted globally).");
            return;
        }

        Notify(onProductGrant, product.name, order);
        Notify(restored ? product.onRestored : product.onGrant);
    }

    private void EndPurchase(StoreOrder order)
    {
        if (order.ProductIds.Contains(lastPurchasedProductId))
        {
            ResetCurrentPurchase();
        }
    }

    private void ResetCurrentPurchase()
    {
        lastPurchasedProductId = "";
        lastPurchasedName = "";
    }
}
