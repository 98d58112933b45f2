/*
 * Reports opening the shop and the stages of a purchase: started, failed and succeeded. The data
 * records for failure and success extend the one for the start, so they share its product, price
 * and offer values. Started and failed events send these as plain parameters, while a success
 * passes them to a dedicated purchase call and uses the parameters for the rewards and the offer.
 * After a success, OnSent passes the dollar price to a further event, which is sent only from a
 * minimum price upwards.
 */
using static Vex.Numbers.GameEventsData;

namespace Lexora.Analytics;

/// <summary>Parameters that all events about a purchase have in common.</summary>
public record PurchaseInitiatedEventData
{
    public string name { get; init; } = "";
    public string openSource { get; init; } = "";
    public int level { get; init; }
    public string levelId { get; init; } = "";
    public string productId { get; init; } = "";

    /// <summary>Price in US dollars.</summary>
    public decimal price { get; init; }

    public string localeCurrencyCode { get; init; } = "";
    /// <summary>
    /// An amount in the currency named by localeCurrencyCode, so it can't be compared with price,
    /// which is in dollars.
    /// </summary>
    public decimal localCurrencyPrice { get; init; }
    public string? offerType { get; init; }
    public string? offerName { get; init; }

    /// <summary>
    /// Builds a new set on each access, so a caller can add to the result without affecting other
    /// events.
    /// </summary>
    internal EventParameters Parameters =>
        new()
        {
            { "name", name },
            { "store_open_source", openSource },
            { "level", level },
            { "level_id", levelId },
            { "product_id", productId },
            { "price", price },
            { "locale_currency_code", localeCurrencyCode },
            { "local_currency_price", localCurrencyPrice },
        };

    /// <summary>
    /// Kept apart from Parameters because the success event needs the offer without the rest, and
    /// the failure event puts its error message between the two.
    /// </summary>
    internal EventParameters Offer =>
        new() { EventParameters.Optional("offer_type", offerType), EventParameters.Optional("offer_name", offerName) };
}

/// <summary>The player started a purchase.</summary>
public sealed class PurchaseInitiatedAnalyticsEvent()
    : AnalyticsEvent<PurchaseInitiatedEventData>(data => new() { data.Parameters, data.Offer });

public sealed record PurchaseFailedEventData : PurchaseInitiatedEventData
{
    public string errorMessage { get; init; } = "";
}

/// <summary>A purchase failed or was canceled.</summary>
public sealed class PurchaseFailedAnalyticsEvent()
    : AnalyticsEvent<PurchaseFailedEventData>(data =>
        new() { data.Parameters, { "error_message", data.errorMessage }, data.Offer }
    );

public sealed record PurchaseSucceedEventData : PurchaseInitiatedEventData
{
    public int quantity { get; init; } = 1;
    public string productType { get; init; } = "consumable";

    /// <summary>Number of hints after the purchase.</summary>
    public int hintsAfter { get; init; }

    public string? orderId { get; init; }

    /// <summary>The store's receipt. Not part of the string representation.</summary>
    public string? receipt { get; init; }

    public string? signature { get; init; }

    /// <summary>The purchased item.</summary>
    public required IPurchasableItem rewards { get; init; }

    /// <summary>
    /// The string that a record generates by default would print the receipt and signature in full.
    /// This override masks both, so it has to stay in place wherever the data may be logged, and
    /// new sensitive properties must not be added to it.
    /// </summary>
    public override string ToString() => $"{Parameters}, orderId: {orderId}, receipt: ***, signature: ***";
}

/// <summary>A purchase succeeded.</summary>
public sealed class PurchaseSucceedAnalyticsEvent()
    : AnalyticsEvent<PurchaseSucceedEventData>(data =>
    {
        /// <summary>
        /// Rewards become one parameter per type, with the type in lower case: a type that prints
        /// as Coins with value 100 gives currency_coins = "100". The indexer is used because it
        /// overwrites a key that is already there.
        /// </summary>
        var parameters = new EventParameters();
        foreach (var reward in data.rewards.Rewards)
        {
            // If there are several rewards of the same type, the last one is reported.
            parameters[$"currency_{reward.type}".ToLowerInvariant()] = EventParameters.ToInvariantString(reward.value);
        }

        parameters.Add(data.Offer);
        return parameters;
    })
{
    private const string Dollars = "USD";

    // Product, price and level travel in the typed purchase data, which is why the parameters
    // don't repeat them. The arguments are positional and several neighbours are strings, such as
    // order ID, receipt and signature, so swapping two would still compile.
    protected override void Send(string name, PurchaseSucceedEventData data, EventParameters? parameters) =>
        Numbers.SendIapCompletedEvent(
            name,
            new IAPSuccessEventData(
                data.productType,
                data.productId,
                data.price,
                Dollars,
                data.openSource,
                data.quantity,
                data.localeCurrencyCode,
                data.localCurrencyPrice,
                data.hintsAfter,
                data.level,
                data.levelId,
                data.orderId,
                data.receipt,
                data.signature
            ),
            services,
            parameters
        );

    // Passes on the dollar price as it is, not multiplied by the quantity and not in local
    // currency, because the minimum is in dollars.
    protected override void OnSent(PurchaseSucceedEventData data) =>
        AnalyticsHelpers.Send<PurchaseMoreThanAnalyticsEvent, PurchaseMoreThanEventData>(() => new(data.price));
}

public sealed record PurchaseMoreThanEventData(decimal priceInUSD);

/// <summary>The player bought something for at least <see cref="MIN_PRICE_IN_USD"/>.</summary>
public sealed class PurchaseMoreThanAnalyticsEvent : AnalyticsEvent<PurchaseMoreThanEventData>
{
    /// <summary>
    /// The minimum itself qualifies: 10.99 is only logged, 11 is sent. The log message in Raise
    /// spells out the number, so change both together.
    /// </summary>
    public const decimal MIN_PRICE_IN_USD = 11;

    /// <summary>
    /// Sends the event without raising <see cref="AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered"/>, because the
    /// purchase's own event has already raised it.
    /// </summary>
    public override void Raise(PurchaseMoreThanEventData data)
    {
        if (data.priceInUSD < MIN_PRICE_IN_USD)
        {
            Log.Info(
                string.Create(
                    CultureInfo.InvariantCulture,
                    $"[{nameof(PurchaseMoreThanAnalyticsEvent)}] Price is less than 11 USD: {data.priceInUSD}"
                )
            );
        }
        else
        {
            // Sends the name alone. The price only decides whether the event is sent and isn't
            // part of it.
            Numbers.SendDesignEvent(eventName, services);
        }
    }
}

public sealed record StoreOpenEventData(string openSource, int level, string levelId);

/// <summary>The shop was opened.</summary>
public sealed class StoreOpenAnalyticsEvent()
    : AnalyticsEvent<StoreOpenEventData>(data =>
        new()
        {
            { "store_open_source", data.openSource },
            { "level", data.level },
            { "level_id", data.levelId },
        }
    );
