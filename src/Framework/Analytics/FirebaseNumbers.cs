/*
 * Delivers events, purchases, user properties and the user ID to an IFirebase object. Collection
 * is off from construction until InitInternal has set the user ID, and NumbersBase then replays
 * the calls that it queued meanwhile. Design events keep their key as the event name, while ad
 * impressions and purchases go out under fixed names. ConvertValues drops null parameters in all
 * three.
 */
using static Vex.Numbers.GameEventsData;

namespace Vex.Numbers;

/// <summary>
/// Sends events to Firebase. The values of design events are sent as numbers if they look like numbers, and as strings
/// otherwise.
/// </summary>
public sealed class FirebaseNumbers : NumbersBase
{
    private readonly IFirebase firebase;

    public FirebaseNumbers(IFirebase firebase)
    {
        this.firebase = firebase;
        firebase.IsCollecting = false;
    }

    public override AnalyticsService ServiceType => AnalyticsService.Firebase;

    protected override void InitInternal(NumbersSettings settings)
    {
        firebase.SetUserId(settings.UserId);
        // Comes after the user ID, so that collection doesn't begin without it. If SetUserId
        // throws, collection stays off.
        firebase.IsCollecting = true;
        Log.Info($"[FirebaseNumbers] : Firebase Initialized + {settings.UserId}");
    }

    protected override void SendDesignEventInternal(string key, EventParameters? data)
    {
        var parameters = (data ?? []).ConvertValues(ToNumberOrText);
        Log.Detail(
            $"[FirebaseNumbers] : Firebase send event - {key} {string.Concat(parameters.Select(
            static parameter => $"( {parameter.Key} : {EventParameters.ToInvariantString(parameter.Value)} )"))}"
        );
        firebase.LogEvent(key, parameters);
    }

    protected override void SendAdImpressionEventInternal(
        string key,
        AdRevenuePaidEventData eventData,
        EventParameters? data
    )
    {
        // The conversion below returns values unchanged, so the amount stays a number and only
        // nulls are removed.
        var parameters = new EventParameters
        {
            { "ad_platform", "AppLovin" },
            { "ad_source", eventData.AdNetwork },
            { "ad_unit_name", eventData.AdUnit },
            { "ad_format", eventData.AdType },
            { "value", eventData.Amount },
            { "currency", eventData.Currency },
        }.ConvertValues(static value => value);
        firebase.LogEvent("ad_impression", parameters);
        Log.Info($"[FirebaseNumbers] : Firebase send event impression: with {parameters.Count}:{eventData}");
    }

    protected override void SendIapCompletedEventInternal(
        string key,
        IAPSuccessEventData eventData,
        EventParameters? data
    )
    {
        var parameters = new EventParameters
        {
            { "product_id", eventData.ProductId },
            { "value", (double)eventData.Amount },
            { "currency", eventData.Currency },
            { "quantity", eventData.Quantity },
            { "placement", eventData.Placement },
            { "locale_currency_code", eventData.LocaleCurrencyCode },
            { "local_currency_price", (double)eventData.LocalCurrencyPrice },
            { "hints_after", eventData.HintsAfter },
            { "level", eventData.Level },
            { "level_id", eventData.LevelId },
            { "product_type", eventData.ProductType },
        };
        // Extra parameters come last and win over a fixed field with the same key: an extra level
        // = 5 replaces the number by the text "5". A null extra stays null, so ConvertValues drops
        // that key, even if it was a fixed field.
        parameters.Add(
            (data ?? []).Select(static entry =>
                KeyValuePair.Create(
                    entry.Key,
                    entry.Value is { } value ? (object)EventParameters.ToInvariantString(value) : null
                )
            )
        );
        Log.Info($"[FirebaseNumbers] SendIapCompletedEventInternal: {key} {eventData}");
        firebase.LogEvent("purchase", parameters.ConvertValues(static value => value));
    }

    protected override void SendUserPropertyInternal(string key, object? value)
    {
        // Null is passed on as null, since ToInvariantString would turn it into an empty text.
        firebase.SetUserProperty(key, value == null ? null : EventParameters.ToInvariantString(value));
        Log.Detail($"[FirebaseNumbers] SendUserProperty: {key} {EventParameters.ToInvariantString(value)}");
    }

    protected override void SetUserIdInternal(string id)
    {
        // A call queued before the start runs after InitInternal, so its ID replaces the one from
        // the settings.
        firebase.SetUserId(id);
        Log.Info($"[FirebaseNumbers] SetUserId: {id}");
    }

    /// <summary>
    /// Parses the formatted text, so 3 and "3" both become the double 3, and "007" becomes 7. A
    /// bool gives "True" and stays text. "NaN" does parse, but the finite check keeps it as text.
    /// </summary>
    private static object ToNumberOrText(object value)
    {
        var text = EventParameters.ToInvariantString(value);
        return double.TryParse(text, CultureInfo.InvariantCulture, out var number) && double.IsFinite(number)
            ? number
            : text;
    }
}
