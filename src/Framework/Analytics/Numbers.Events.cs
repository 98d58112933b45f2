/*
 * Turns common game events into calls to the adapters that the service flags select. Methods that
 * go through SendEnriched or SendDesignEvent let the DesignEventEnricher handlers add parameters
 * first, while those that call Send directly skip that step. Where a method builds its own
 * parameters, the caller's data is added last and wins over a built-in value with the same key.
 * Adapters that haven't started yet queue the call.
 */
using static Vex.Numbers.GameEventsData;

namespace Vex.Numbers;

/// <content>Event types that all games have in common.</content>
public static partial class Numbers
{
    public const string PushNotificationClickedEvent = "push_notification_clicked";
    public const string RatingScreenEvent = "rating_screen";

    /// <summary>
    /// Handlers are called only if data isn't null. They add to the caller's own instance, so
    /// reusing it for a second event carries those additions along.
    /// </summary>
    public static void SendProgressionEvent(
        string key,
        AnalyticsService services,
        ProgressionEventData eventData,
        EventParameters? data = null
    ) => SendEnriched("progression", key, services, data);

    public static void SendLevelStartEvent(
        string key,
        AnalyticsService services,
        ProgressionStartEventData eventData,
        EventParameters? data = null
    ) => SendProgressionEvent(key, services, eventData, data);

    public static void SendLevelCompletedEvent(
        string key,
        AnalyticsService services,
        ProgressionCompleteEventData eventData,
        EventParameters? data = null
    ) => SendProgressionEvent(key, services, eventData, data);

    public static void SendLevelFailedEvent(
        string key,
        AnalyticsService services,
        ProgressionFailEventData eventData,
        EventParameters? data = null
    ) => SendProgressionEvent(key, services, eventData, data);

    public static void SendResourceEvent(string key, ResourcesEventData eventData, EventParameters? data = null) =>
        Send(All, service => service.SendDesignEvent(key, data, "resource"));

    /// <summary>
    /// The text "ad interstitial start" only labels a queued call in the log; the services receive
    /// the key.
    /// </summary>
    public static void SendAdStartEvent(
        string key,
        AnalyticsService services,
        AdEventData eventData,
        EventParameters? data = null
    ) => SendEnriched("ad interstitial start", key, services, data);

    public static void SendAdEndEvent(
        string key,
        AnalyticsService services,
        AdCloseEventData eventData,
        EventParameters? data = null
    ) => SendEnriched("ad end", key, services, data);

    public static void SendAdClickedEvent(
        string key,
        AnalyticsService services,
        AdClickedEventData eventData,
        EventParameters? data = null
    )
    {
        data ??= [];
        // Writes into the caller's instance if there is one. Sending that instance again replaces
        // is_online, and the duplicate key is logged once.
        AddIsOnline(data);
        Send(services, service => service.SendDesignEvent(key, data, "ad clicked"));
    }

    public static void SendAdRewardedOfferedEvent(
        string key,
        string placement,
        AnalyticsService services,
        EventParameters? data = null
    )
    {
        var parameters = new EventParameters { { "placement", placement } };
        AddIsOnline(parameters);
        // Data with placement = "shop" replaces the argument, and the caller's object stays
        // unchanged. Null adds nothing.
        parameters.Add(data);
        SendDesignEvent(key, services, parameters);
    }

    public static void SendPushNotificationClickedEvent(
        PushNotificationEventData eventData,
        AnalyticsService services,
        EventParameters? data = null
    )
    {
        var parameters = new EventParameters
        {
            { "id", eventData.Id },
            { "is_local", ConvertToString(eventData.IsLocal) },
            { "received_time", eventData.NotificationReceiveTime },
            { "clicked_time", eventData.NotificationClickTime },
        };
        parameters.Add(data);
        SendDesignEvent(PushNotificationClickedEvent, services, parameters);
    }

    public static void SendRatingScreenShowEvent(
        int levelId,
        AnalyticsService services,
        EventParameters? data = null
    ) => SendRating(new() { { "level_id", levelId }, { "is_show", ConvertToString(true) } }, services, data);

    /// <summary>
    /// Shares its event name with the show event, so is_show tells them apart: rating 4 on level 7
    /// sends level_id = 7, is_show = "false" and rating = 4.
    /// </summary>
    public static void SendRatingScreenResponseEvent(
        int rating,
        int levelId,
        AnalyticsService services,
        EventParameters? data = null
    ) =>
        SendRating(
            new()
            {
                { "level_id", levelId },
                { "is_show", ConvertToString(false) },
                { "rating", rating },
            },
            services,
            data
        );

    /// <summary>
    /// The copy is never null, so handlers run even without data, and their additions stay out of
    /// the caller's object.
    /// </summary>
    public static void SendIapFailedEvent(
        string key,
        IAPFailedEventData eventData,
        AnalyticsService services,
        EventParameters? data = null
    ) => SendDesignEvent(key, services, new(data ?? []));

    private static void SendRating(EventParameters rating, AnalyticsService services, EventParameters? data)
    {
        rating.Add(data);
        SendDesignEvent(RatingScreenEvent, services, rating);
    }

    /// <summary>
    /// Reads the network state at the time of the call, so a queued event keeps the state from
    /// then.
    /// </summary>
    private static void AddIsOnline(EventParameters data) =>
        data.Add("is_online", ConvertToString(NetworkManager.IsNetworkAvailable));

    /// <summary>
    /// ToInvariantString would format a bool as "True" or "False", so the lower-case text is made
    /// here.
    /// </summary>
    private static string ConvertToString(bool value) => value ? "true" : "false";
}
