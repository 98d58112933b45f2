/*
 * Holds the offer's settings as text and converts them to numbers and UTC dates on each read.
 * Unreadable text becomes 0 or DateTime.MinValue instead of throwing, and IsEnabledAndValid
 * rejects an offer whose dates came out that way. The unlock level and the item for sale come from
 * the gameplay and shop configs.
 */
namespace Lexora.Configs;

/// <summary>
/// Settings of the current holiday offer: its dates, how often it opens automatically, and its discount in percent.
/// </summary>
public sealed class HolidayOfferSettings : AbstractConfig
{
    public const string DefaultEventID = "holiday_offer_default";

    private const int MAX_DAILY_FREQUENCY = 20;
    /// <summary>
    /// A date without an offset is taken as UTC, and one with an offset is converted:
    /// 2030-01-01T02:00+02:00 becomes midnight UTC.
    /// </summary>
    private const DateTimeStyles AsUtc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;

    public string eventID = DefaultEventID;
    public string addressablesKey = "holiday_offer_atlas";
    public string? startDateUtc;
    public string? endDateUtc;
    public string dailyFrequency = "0";
    public string offerDiscount = "30";

    public GameplaySettings GameplaySettings => ConfigController.ConfigNullChecker(ref field);
    public ShopCollection ShopCollection => ConfigController.ConfigNullChecker(ref field);

    [Unused]
    public string EventID => eventID;
    public string CatalogKey => addressablesKey;
    public int DailyFrequency => Number(dailyFrequency);
    public int OfferDiscount => Number(offerDiscount);
    /// <summary>
    /// The unlock level doubles as the switch: 0 or less turns the offer off.
    /// </summary>
    public bool Enabled => UnlockLevel > 0;
    public int UnlockLevel => GameplaySettings.holidayOffer;
    public IPurchasableItem? HolidayOfferItem => ShopCollection.GetOfferItem();

    /// <summary>
    /// A missing end date needs no check of its own: it is DateTime.MinValue, which can't be later
    /// than the start.
    /// </summary>
    public bool IsEnabledAndValid =>
        Enabled
        && !string.IsNullOrWhiteSpace(eventID)
        && HolidayOfferItem is { Enabled: true } item
        && !string.IsNullOrWhiteSpace(item.Name)
        && !string.IsNullOrWhiteSpace(item.ProductId)
        && GetStartUtc() != DateTime.MinValue
        && GetEndUtc() > GetStartUtc();

    public DateTime GetStartUtc() => Date(startDateUtc, nameof(startDateUtc));

    public DateTime GetEndUtc() => Date(endDateUtc, nameof(endDateUtc));

    public void ValidateAndClamp()
    {
        // Written back as text: 50 becomes 20, and -3 or unreadable text becomes 0. Repeating this
        // changes nothing, which matters because the service calls it whenever it reads the saved
        // state.
        dailyFrequency = Math.Clamp(DailyFrequency, 0, MAX_DAILY_FREQUENCY).ToString(CultureInfo.InvariantCulture);
        if (string.IsNullOrWhiteSpace(eventID))
        {
            eventID = DefaultEventID;
        }
    }

    public override void ApplyJson(string json)
    {
        base.ApplyJson(json);
        ValidateAndClamp();
    }

    /// <summary>
    /// Accepts whole numbers only, so 12.5 and 30% both give 0.
    /// </summary>
    private static int Number(string text) =>
        int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static DateTime Date(string? text, string field)
    {
        if (string.IsNullOrWhiteSpace(text))
        {
            return DateTime.MinValue;
        }

        if (DateTime.TryParse(text, CultureInfo.InvariantCulture, AsUtc, out var date))
        {
            return date;
        }

        Log.Warning($"[HolidayOffer] Invalid {field} format");
        return DateTime.MinValue;
    }
}
