using static Vex.Numbers.GameEventsData;

namespace Vex.Numbers;

/// <summary>
/// Sends events to the analytics services. Events that are sent before the services have started are queued.
/// </summary>
public static partial class Numbers
{
    private const AnalyticsService WithProperties = AnalyticsService.Firebase | AnalyticsService.Amplitude;
    private const AnalyticsService All = WithProperties | AnalyticsService.AppsFlyer;

    private static readonly List<NumbersBase> numbersServices = [];
    private static UserPropertyKeysHolder userPropertyKeysHolder = new();

    /// <summary>
    /// Raised by <see cref="Enrich"/>, with the name and the parameters of an event. Handlers can add parameters.
    /// </summary>
    public static event Action<string, EventParameters>? DesignEventEnricher;

    /// <summary>
    /// Creates the adapters of the enabled services. Calls reach Firebase first, then AppsFlyer, then Amplitude.
    /// </summary>
    public static void SetupNumbers(
        NumbersSettings settings,
        UserPropertyKeysHolder holder,
        AnalyticsPlatforms platforms
    )
    {
        userPropertyKeysHolder = holder;
        Add(settings.IsFirebaseEnabled, AnalyticsService.Firebase, () => new FirebaseNumbers(platforms.Firebase));
        Add(settings.IsAppsFlyerEnabled, AnalyticsService.AppsFlyer, () => new AppsFlyerNumber(platforms.AppsFlyer));
        Add(settings.IsAmplitudeEnabled, AnalyticsService.Amplitude, () => new AmplitudeNumber(platforms.Amplitude));

        static void Add(bool isEnabled, AnalyticsService service, Func<NumbersBase> create)
        {
            if (isEnabled && !numbersServices.Exists(adapter => adapter.ServiceType == service))
            {
                LogService.Try(() => numbersServices.Add(create()));
            }
        }
    }

    /// <summary>Starts all adapters that haven't started yet. They then send their queued events.</summary>
    public static void Init(NumbersSettings settings)
    {
        Log.Info("[Numbers]: Initializing module.");
        numbersServices.ForEach(service => service.Init(settings));
    }

    /// <summary>Removes all analytics services. Called when the game closes.</summary>
    public static void Close()
    {
        numbersServices.Clear();
        DesignEventEnricher = null;
    }

    public static void SendDesignEvent(string key, AnalyticsService services, EventParameters? data = null) =>
        SendEnriched("design", key, services, data);

    public static void SendAdImpressionEvent(
        string key,
        AnalyticsService services,
        AdRevenuePaidEventData eventData,
        EventParameters? data = null
    ) => Send(services, service => service.SendAdImpressionEvent(key, eventData, data));

    /// <summary>Reports a purchase to all services. Ignores <paramref name="services"/>.</summary>
    public static void SendIapCompletedEvent(
        string key,
        IAPSuccessEventData eventData,
        AnalyticsService services,
        EventParameters? data = null
    ) => Send(All, service => service.SendIapCompletedEvent(key, eventData, data));

    /// <summary>Sets a user property. A null value sends the property without a value.</summary>
    public static void SendUserProperty(string key, string? value, AnalyticsService services = WithProperties) =>
        SendProperty(key, value, services);

    public static void SendUserProperty(string key, int value) => SendProperty(key, value);

    public static void SendUserProperty(string key, long value) => SendProperty(key, value);

    public static void SendUserProperty(string key, bool value) => SendProperty(key, value);

    public static void SendUserProperty(string key, double value) => SendProperty(key, value);

    /// <summary>Increases a numeric user property.</summary>
    public static void AddUserProperty(string key, double value)
    {
        Send(AnalyticsService.Amplitude, service =>
            service.AddUserProperty(userPropertyKeysHolder.GetKey(service.ServiceType, key), value)
        );
        Log.Info($"[Analytics] : Add user property - {key} - {EventParameters.ToInvariantString(value)}");
    }

    public static void SetUserId(string id)
    {
        Send(WithProperties, service => service.SetUserId(id));
        Log.Info($"[Analytics] : Set user id - {id}");
    }

    /// <summary>Raises <see cref="DesignEventEnricher"/>. If one handler throws, the others are still called.</summary>
    public static void Enrich(string key, EventParameters? data)
    {
        if (data == null)
        {
            return;
        }

        foreach (var enrich in Delegate.EnumerateInvocationList(DesignEventEnricher))
        {
            LogService.Try(() => enrich(key, data));
        }
    }

    private static void SendEnriched(string eventType, string key, AnalyticsService services, EventParameters? data)
    {
        Enrich(key, data);
        Send(services, service => service.SendDesignEvent(key, data, eventType));
    }

    private static void SendProperty(string key, object? value, AnalyticsService services = WithProperties)
    {
        Send(services, service =>
            service.SendUserProperty(userPropertyKeysHolder.GetKey(service.ServiceType, key), value)
        );
        Log.Detail($"[Analytics] : Send user property - {key} - {EventParameters.ToInvariantString(value)}");
    }

    /// <summary>Calls all given services. If one throws, the error is logged and the others are still called.</summary>
    private static void Send(AnalyticsService services, Action<NumbersBase> call)
    {
        foreach (var service in numbersServices.Where(service => services.HasFlag(service.ServiceType)))
        {
            LogService.Try(() => call(service));
        }
    }
}
