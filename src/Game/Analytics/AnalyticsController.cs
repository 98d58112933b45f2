namespace Lexora.Analytics;

/// <summary>Provides the analytics events by type, and stores sent events in the player's data folder.</summary>
public sealed class AnalyticsController : SceneSingleton<AnalyticsController>
{
    public const string DATE_FORMAT = "yyyy-MM-dd";
    public const string DATETIME_FORMAT = "yyyy-MM-ddTHH:mm:ss";

    private readonly Dictionary<Type, AbstractAnalyticsEvent?> eventMap = [];
    private readonly AnalyticsSink sink;

    public AnalyticsController() =>
        sink = new(Path.Combine(Files.DataFolder, "analytics.jsonl"), service => Consent.IsAllowed(service));

    /// <summary>The player's consent, which determines the services that receive events.</summary>
    public ConsentPlatform Consent { get; init; } = new();

    /// <summary>The analytics services.</summary>
    public AnalyticsPlatforms Platforms => sink.Platforms;

    /// <summary>
    /// The waterfall that delivered the current banner ad, sent with level events. Null before a banner was loaded.
    /// </summary>
    public WaterfallInfo? BannerWaterfall { get; set; }

    private static AnalyticsEventNames Names => ConfigController.Instance.GetConfig<AnalyticsEventNames>();

    /// <summary>Returns the event of this type; null if the settings don't contain its name.</summary>
    public T? GetEvent<T>()
        where T : AbstractAnalyticsEvent, new()
    {
        if (!eventMap.TryGetValue(typeof(T), out var analyticsEvent))
        {
            if (Names.groups.Find(static group => group.events.ContainsKey(typeof(T).Name)) is { } group)
            {
                var name = group.events[typeof(T).Name];
                analyticsEvent = new T
                {
                    eventName = name is { Length: > 0 } ? name : typeof(T).Name,
                    services = group.services,
                };
                Log.Info($"Registered analytics event: {analyticsEvent.eventName} of type: {typeof(T).Name}");
            }

            eventMap[typeof(T)] = analyticsEvent;
        }

        if (analyticsEvent == null)
        {
            Log.Error($"Analytics event of type: {typeof(T).Name} not found.");
        }

        return (T?)analyticsEvent;
    }

    /// <summary>
    /// Reports a purchase to AppsFlyer. Only needed for the local store, because AppsFlyer receives purchases directly
    /// from other stores.
    /// </summary>
    public void SendPurchase(string productId, decimal price, string currency) =>
        sink.SendPurchase(productId, price, currency);

    /// <summary>Deletes everything that was collected, because the player has withdrawn their consent.</summary>
    public void DeleteData() => sink.DeleteData();

    /// <summary>
    /// Sends the Firebase ID of this installation to Amplitude, so that the data of both services can be linked.
    /// </summary>
    public void SendAppInstanceId() =>
        Numbers.SendUserProperty(UserPropertyKeys.USER_PSEUDO_ID, sink.AppInstanceId, AnalyticsService.Amplitude);

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (Instance == this)
        {
            Numbers.Close();
            sink.Finish();
        }
    }
}
