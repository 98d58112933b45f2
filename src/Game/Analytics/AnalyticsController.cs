namespace Lexora.Analytics;

/// <summary>Knows the game's analytics events by their types, and keeps what they tell in the player's folder.</summary>
public sealed class AnalyticsController : SceneSingleton<AnalyticsController>
{
    public const string DATE_FORMAT = "yyyy-MM-dd";
    public const string DATETIME_FORMAT = "yyyy-MM-ddTHH:mm:ss";

    private readonly Dictionary<Type, AbstractAnalyticsEvent?> eventMap = [];
    private readonly AnalyticsSink sink;

    public AnalyticsController() =>
        sink = new(Path.Combine(Files.DataFolder, "analytics.jsonl"), service => Consent.IsAllowed(service));

    /// <summary>Knows which services may learn anything.</summary>
    public ConsentPlatform Consent { get; init; } = new();

    /// <summary>The services that the game tells something.</summary>
    public AnalyticsPlatforms Platforms => sink.Platforms;

    /// <summary>Origin of the current banner ad, which level events contain. Null before a banner was loaded.</summary>
    public WaterfallInfo? BannerWaterfall { get; set; }

    private static AnalyticsEventNames Names => ConfigController.Instance.GetConfig<AnalyticsEventNames>();

    /// <summary>The one event of a type; none when the settings don't name it.</summary>
    public T? GetEvent<T>()
        where T : AbstractAnalyticsEvent, new()
    {
        if (!eventMap.TryGetValue(typeof(T), out var known))
        {
            if (Names.groups.Find(static group => group.events.ContainsKey(typeof(T).Name)) is { } group)
            {
                var name = group.events[typeof(T).Name];
                known = new T
                {
                    eventName = name is { Length: > 0 } ? name : typeof(T).Name,
                    services = group.services,
                };
                Log.Info($"Registered analytics event: {known.eventName} of type: {typeof(T).Name}");
            }

            eventMap[typeof(T)] = known;
        }

        if (known == null)
        {
            Log.Error($"Analytics event of type: {typeof(T).Name} not found.");
        }

        return (T?)known;
    }

    /// <summary>One service hears of purchases from the store itself.</summary>
    public void SendPurchase(string productId, decimal price, string currency) =>
        sink.SendPurchase(productId, price, currency);

    /// <summary>Lets one service find the players of another.</summary>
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
