/*
 * Builds the success data of a purchase, including the signature taken from the order's receipt. A
 * receipt is JSON nested in JSON: the wrapper holds a payload, whose json field is a string that
 * must be parsed again to get the order ID. StoreController writes its receipts with the same
 * nested classes, so a change to their fields affects both sides.
 */
namespace Vex.Purchaser;

/// <content>Reads receipts. They are secret and must never be logged.</content>
public sealed partial class Purchaser
{
    private PurchaseSucceededData CreateSuccessData(PendingPurchase product, IPurchasableItem item, StoreOrder? order)
    {
        // The result is ignored, so a missing or unparsable receipt doesn't stop the purchase. The
        // signature is then null.
        TryParseAndroidReceipt(order?.Receipt, out _, out var signature);
        return new(item.Name, product.productId, product.transactionId)
        {
            item = item,
            receipt = order?.Receipt,
            signature = signature,
            price = product.price,
            currency = product.currency,
            context = product.context,
            isAwaited = item.Name == lastPurchasedName,
        };
    }

    /// <summary>
    /// Returns true only for a non-empty order ID. The signature can be set even if the result is
    /// false.
    /// </summary>
    private static bool TryParseAndroidReceipt(string? receipt, out string? orderId, out string? signature)
    {
        orderId = null;
        signature = null;
        if (string.IsNullOrEmpty(receipt))
        {
            return false;
        }

        try
        {
            if (JsonRecord.Read<GoogleReceiptWrapper>(receipt)?.Payload is not { } payload)
            {
                return false;
            }

            orderId = JsonRecord.Read<GooglePayloadJson>(payload.json)?.orderId;
            signature = payload.signature;
            return !string.IsNullOrEmpty(orderId);
        }
        catch (JsonException exception)
        {
            // Log only the type, because the exception's message could reveal parts of the
            // receipt.
            Log.Warning($"[IAP] Failed to parse Android receipt: {exception.GetType().Name}");
            return false;
        }
    }

    internal sealed class GoogleReceiptWrapper
    {
        public string Store = "";
        public string TransactionID = "";
        public GooglePayload? Payload;
    }

    internal sealed class GooglePayload
    {
        public string json = "";
        public string signature = "";
    }

    internal sealed class GooglePayloadJson
    {
        public string orderId = "";
        public string packageName = "";
        public long purchaseTime;
        public string productId = "";
        public string purchaseToken = "";
    }
}
