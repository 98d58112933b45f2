/*
 * Holds the typed data that callers hand to Numbers, and that adapters read when they send ad
 * revenue and purchases. The outer class only groups the records, which other code imports with
 * using static. Base records let one method accept several kinds of event, while derived records
 * restrict a method to one kind. NumbersBase copies queued EventParameters but captures a record
 * as it is, so the properties must stay unchangeable after creation.
 */
namespace Vex.Numbers;

/// <summary>Data of analytics events with fixed fields, such as purchases and ad revenue.</summary>
public abstract class GameEventsData
{
    public sealed record AdRevenuePaidEventData(
        double Amount,
        string Currency,
        string? AdNetwork,
        string? AdUnit,
        string? AdType,
        string? Placement
    )
    {
        /// <summary>
        /// Used in log lines of the adapters. Null fields leave gaps: 0.5, "net", null, "banner"
        /// and null give 0.5:net::banner: with a decimal point in every system language.
        /// </summary>
        public override string ToString() =>
            string.Create(CultureInfo.InvariantCulture, $"{Amount}:{AdNetwork}:{AdUnit}:{AdType}:{Placement}");
    }

    public record AdEventData;

    public sealed record AdShowEventData : AdEventData;

    /// <summary>
    /// Not sealed, because a click derives from it. SendAdEndEvent therefore accepts a click record
    /// too.
    /// </summary>
    public record AdCloseEventData(bool IsDisplayed) : AdEventData;

    public sealed record AdClickedEventData(bool IsDisplayed) : AdCloseEventData(IsDisplayed);

    /// <summary>
    /// Sink and source have the same fields, so only the record type tells them apart.
    /// </summary>
    public abstract record ResourcesEventData(string Currency, int Amount, string ItemType, string ItemId);

    public sealed record ResourcesSinkEventData(string Currency, int Amount, string ItemType, string ItemId)
        : ResourcesEventData(Currency, Amount, ItemType, ItemId);

    public sealed record ResourcesSourceEventData(string Currency, int Amount, string ItemType, string ItemId)
        : ResourcesEventData(Currency, Amount, ItemType, ItemId);

    /// <summary>
    /// SendProgressionEvent takes this base, while the start, completed and failed methods take one
    /// derived type each, so mixing them up doesn't compile.
    /// </summary>
    public abstract record ProgressionEventData(int Level);

    public sealed record ProgressionStartEventData(int Level) : ProgressionEventData(Level);

    public sealed record ProgressionCompleteEventData(int Level) : ProgressionEventData(Level);

    public sealed record ProgressionFailEventData(int Level) : ProgressionEventData(Level);

    /// <summary>A purchase. The amount is in US dollars, and the local price is in the currency of the store.</summary>
    public abstract record IAPEventData(
        string ProductType,
        string ProductId,
        decimal Amount,
        string Currency,
        string? Placement,
        int Quantity,
        string LocaleCurrencyCode,
        decimal LocalCurrencyPrice,
        int Level,
        string LevelId
    );

    /// <summary>
    /// Parameters named like base properties create no new properties and only feed the base
    /// constructor. That call goes by position, and ProductType and ProductId are both strings, so
    /// swapping them would still compile.
    /// </summary>
    public sealed record IAPSuccessEventData(
        string ProductType,
        string ProductId,
        decimal Amount,
        string Currency,
        string? Placement,
        int Quantity,
        string LocaleCurrencyCode,
        decimal LocalCurrencyPrice,
        int HintsAfter,
        int Level,
        string LevelId,
        string? OrderId,
        string? Receipt,
        string? Signature
    )
        : IAPEventData(
            ProductType,
            ProductId,
            Amount,
            Currency,
            Placement,
            Quantity,
            LocaleCurrencyCode,
            LocalCurrencyPrice,
            Level,
            LevelId
        )
    {
        /// <summary>
        /// Replaces the generated text, which would print Receipt and Signature in full, because
        /// the Firebase adapter logs this record.
        /// </summary>
        public override string ToString() =>
            string.Create(
                CultureInfo.InvariantCulture,
                $"IAPSuccessEventData: ProductType={ProductType}, ProductId={ProductId}, Amount={Amount}, Currency={Currency}, "
                    + $"Placement={Placement}, Quantity={Quantity}, LocaleCurrencyCode={LocaleCurrencyCode}, "
                    + $"LocalCurrencyPrice={LocalCurrencyPrice}, HintsAfter={HintsAfter}, Level={Level}, LevelId={LevelId}, "
                    + $"OrderId={OrderId}, Receipt=***, Signature=***"
            );
    }

    public sealed record IAPFailedEventData(
        string ProductType,
        string ProductId,
        decimal Amount,
        string Currency,
        string Error,
        string? Placement,
        int Quantity,
        string LocaleCurrencyCode,
        decimal LocalCurrencyPrice,
        int Level,
        string LevelId
    )
        : IAPEventData(
            ProductType,
            ProductId,
            Amount,
            Currency,
            Placement,
            Quantity,
            LocaleCurrencyCode,
            LocalCurrencyPrice,
            Level,
            LevelId
        );

    /// <summary>
    /// EventParameters.ToInvariantString formats both times without fractions or time zone: a click
    /// at 09:05:07.9 ends in T09:05:07.
    /// </summary>
    public sealed record PushNotificationEventData(
        string Id,
        bool IsLocal,
        DateTime NotificationReceiveTime,
        DateTime NotificationClickTime
    );
}
