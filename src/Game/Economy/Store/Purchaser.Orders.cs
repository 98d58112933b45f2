namespace Vex.Purchaser;

/// <content>What becomes of orders.</content>
public sealed partial class Purchaser
{
    /// <summary>Seconds until orders are looked at again that could not be written down.</summary>
    private const double InitialRetryDelay = 5;
    private const double MaxRetryDelay = 600;

    private readonly HashSet<string> _seenDeferredOrders = [];

    /// <summary>The store's names of what was ordered and not paid yet.</summary>
    private List<string> unpaid = [];

    /// <summary>The next look at all orders, as long as one of them could not be written down.</summary>
    private Routine? retry;
    private double retryDelay = InitialRetryDelay;

    /// <summary>The purchase under way.</summary>
    private string lastPurchasedProductId = "";
    private string lastPurchasedName = "";

    /// <summary>Whether those are there who pay what was bought. Until then, all of it stays on the list.</summary>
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

    /// <summary>Whether the player has ordered it and not paid yet: the store takes no second order before that.</summary>
    public bool IsAwaitingPayment(string canonicalId) =>
        Find(canonicalId) is { } product && unpaid.Exists(product.HasStoreId);

    private static PlayerSave Save => PlayerSave.Instance;

    private static List<PendingPurchase> PendingPurchases => Save.PendingPurchases?.orders ?? [];

    private static List<PendingPurchase> Ordered => Save.PendingPurchases?.ordered ?? [];

    /// <summary>Keeps what stands beside the price that the player has pressed. An order that is still to be paid keeps its own.</summary>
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

        // The store keeps the order until it hears more. Nobody waits for it meanwhile.
        Log.Error($"[IAP] {order} can't be noted, so the store is asked again later");
        NotifyDeferred(order);
        ScheduleRetry();
    }

    /// <summary>Looks at all orders again, once for all of them, and later each time.</summary>
    private void ScheduleRetry() =>
        retry ??= Run(async token =>
        {
            await Frame.Delay(retryDelay, Time.Real, token);
            (retry, retryDelay) = (null, Math.Min(2 * retryDelay, MaxRetryDelay));
            FetchPurchases();
        });

    /// <summary>Puts an order on the list of what is to be paid; true when it is on the disk, or paid already.</summary>
    private bool TryRecordOrder(StoreOrder order)
    {
        if (
            Save.HasTransaction(order.TransactionId)
            || PendingPurchases.Exists(pending => pending.transactionId == order.TransactionId)
        )
        {
            return true;
        }

        var noted = order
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
        PendingPurchases.AddRange(noted);
        if (Save.SaveToLocalImmediate())
        {
            return true;
        }

        PendingPurchases.RemoveAll(noted.Contains);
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

    /// <summary>The store will bring the order again. To the player, that makes no difference.</summary>
    private void OnConfirmationFailed(StoreOrder order)
    {
        Log.Warning($"[IAP] The store can't note yet that {order} was delivered");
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
            // It comes another time, and nobody may wait for it behind a popup that never goes.
            NotifyDeferred(order);
        }

        EndPurchase(order);

        // What was paid later can be bought again.
        Notify(onPurchasesFetched);
    }

    /// <summary>Pays what an earlier run was kept from paying.</summary>
    private void DeliverPendingOrders()
    {
        foreach (
            var transactionId in PendingPurchases.Select(static pending => pending.transactionId).Distinct().ToList()
        )
        {
            DeliverOrder(transactionId, order: null);
        }
    }

    /// <summary>Hands an order over, once: what it brings and the note that it is done reach the disk together.</summary>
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
        var names =
            failed.ProductIds.Count == 0
                ? [lastPurchasedName]
                : failed.ProductIds.Select(id => FindByStoreId(id)?.name);
        (lastPurchasedProductId, lastPurchasedName) = ("", "");
        foreach (var name in names.ToList())
        {
            Log.Warning($"[IAP] failed purchase: {name} - {reason}");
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

    /// <summary>Tells once of an order that is to be paid later.</summary>
    private void NotifyDeferred(StoreOrder order)
    {
        foreach (var id in order.ProductIds.Where(id => _seenDeferredOrders.Add($"{order.TransactionId}|{id}")))
        {
            if (FindByStoreId(id) is { } product)
            {
                Log.Info($"[IAP] OnPurchaseDeferred: {product.name} (storeId: {id}, orderId: {order.TransactionId})");
                if (product.name == lastPurchasedName)
                {
                    (lastPurchasedProductId, lastPurchasedName) = ("", "");
                }

                Notify(onPurchaseDeferred, product.name);
            }
            else
            {
                Log.Warning($"[IAP] Deferred purchase with unknown product id: {id}");
            }
        }
    }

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
            (lastPurchasedProductId, lastPurchasedName) = ("", "");
        }
    }
}
