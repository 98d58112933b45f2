/*
 * Forwards events, revenue and user properties from the overrides of NumbersBase to the IAmplitude
 * it was given, and logs these calls. It keeps no other state, so consent and delivery are up to
 * that implementation. Ad impressions and purchases both go through LogRevenue, while design
 * events go through LogEvent.
 */
using static Vex.Numbers.GameEventsData;

namespace Vex.Numbers;

/// <summary>Sends events and user properties to Amplitude. Values keep their types.</summary>
public sealed class AmplitudeNumber(IAmplitude amplitude) : NumbersBase
{
    public override AnalyticsService ServiceType => AnalyticsService.Amplitude;

    protected override void InitInternal(NumbersSettings settings)
    {
        amplitude.Start(settings.AmplitudeApiKey, settings.UserId);
        Log.Info($"[AmplitudeNumber] Init: {settings.UserId} + {settings.IsTestUser}");
    }

    protected override void SendDesignEventInternal(string key, EventParameters? data)
    {
        Log.Detail($"[AmplitudeNumber] SendDesignEvent: {key} {data}");
        // Null data is allowed: AnalyticsSink, for example, writes it as an empty table.
        amplitude.LogEvent(key, data);
    }

    protected override void SendAdImpressionEventInternal(
        string key,
        AdRevenuePaidEventData eventData,
        EventParameters? data
    )
    {
        Log.Info(
            $"[AmplitudeNumber] SendRevenueEvent: {key} {EventParameters.ToInvariantString(eventData.Amount)} {eventData.Currency}"
        );
        // An ad has no product, so the event key serves as product ID. With quantity 1, the price
        // is the whole amount.
        amplitude.LogRevenue(new(key, 1, eventData.Amount));
    }

    protected override void SendIapCompletedEventInternal(
        string key,
        IAPSuccessEventData eventData,
        EventParameters? data
    )
    {
        Log.Info($"[AmplitudeNumber] Before SendIapCompletedEvent : {key} : {eventData}");
        var properties = new EventParameters
        {
            { "locale_currency_code", eventData.LocaleCurrencyCode },
            { "local_currency_price", eventData.LocalCurrencyPrice },
            { "hints_after", eventData.HintsAfter },
            { "level", eventData.Level },
            { "level_id", eventData.LevelId },
            { "placement", eventData.Placement },
        };
        // Merge the caller's parameters into the purchase's own, since LogRevenue takes a single
        // set of properties.
        properties.Add(data);
        amplitude.LogRevenue(
            new(eventData.ProductId, eventData.Quantity, (double)eventData.Amount)
            {
                Receipt = eventData.Receipt,
                Signature = eventData.Signature,
                RevenueType = "purchase",
                Properties = properties,
            }
        );
        Log.Info($"[AmplitudeNumber] After SendIapCompletedEvent : {key} : {eventData}");
    }

    protected override void SendUserPropertyInternal(string key, object? value)
    {
        // Pass the value as it is, so that numbers stay numbers. Only the log line needs it as
        // text.
        amplitude.SetUserProperty(key, value);
        Log.Detail($"[AmplitudeNumber] SendUserProperty: {key} {EventParameters.ToInvariantString(value)}");
    }

    protected override void AddUserPropertyInternal(string key, double value)
    {
        Log.Info($"[AmplitudeNumber] AddUserProperty: {key} {EventParameters.ToInvariantString(value)}");
        // Unlike a set property, an addition depends on earlier calls. AnalyticsSink doesn't
        // withhold additions, so those made without consent aren't written later.
        amplitude.AddUserProperty(key, value);
    }

    protected override void SetUserIdInternal(string id)
    {
        amplitude.SetUserId(id);
        Log.Info($"[AmplitudeNumber] SetUserId: {id}");
    }
}
