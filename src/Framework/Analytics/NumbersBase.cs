using static Vex.Numbers.GameEventsData;

namespace Vex.Numbers;

/// <summary>Adapter of an analytics service. Queues calls until the service has started.</summary>
public abstract class NumbersBase
{
    /// <summary>Max number of queued calls. The oldest are discarded first.</summary>
    private const int MaxQueuedCalls = 1000;

    private readonly Queue<Action> eventQueue = [];
    private bool isInitialized;

    public abstract AnalyticsService ServiceType { get; }

    public void Init(NumbersSettings settings)
    {
        if (isInitialized || !LogService.Try(() => InitInternal(settings)))
        {
            return;
        }

        isInitialized = true;
        Log.Info($"[Numbers] {ServiceType} Processing {eventQueue.Count} queued events");
        while (eventQueue.TryDequeue(out var call))
        {
            LogService.Try(call);
        }
    }

    /// <param name="eventType">Type of the event, for the log.</param>
    public void SendDesignEvent(string key, EventParameters? data, string eventType = "design") =>
        Call($"{eventType} event", key, data, copy => SendDesignEventInternal(key, copy));

    public void SendAdImpressionEvent(string key, AdRevenuePaidEventData eventData, EventParameters? data) =>
        Call("ad impression event", key, data, copy => SendAdImpressionEventInternal(key, eventData, copy));

    public void SendIapCompletedEvent(string key, IAPSuccessEventData eventData, EventParameters? data) =>
        Call("IAP completed event", key, data, copy => SendIapCompletedEventInternal(key, eventData, copy));

    /// <param name="key">Name of the property in this service.</param>
    /// <param name="value">A string, int, long, double or bool; null for a property without a value.</param>
    public void SendUserProperty(string key, object? value) =>
        Call($"user property ({GetTypeName(value)})", key, null, _ => SendUserPropertyInternal(key, value));

    public void AddUserProperty(string key, double value) =>
        Call("added user property (double)", key, null, _ => AddUserPropertyInternal(key, value));

    public void SetUserId(string id) => Call("set user ID", id, null, _ => SetUserIdInternal(id));

    protected abstract void InitInternal(NumbersSettings settings);

    protected abstract void SendDesignEventInternal(string key, EventParameters? data);

    protected abstract void SendAdImpressionEventInternal(
        string key,
        AdRevenuePaidEventData eventData,
        EventParameters? data
    );

    /// <summary>
    /// Reports a purchase. Does nothing by default, because some services receive purchases directly from the store.
    /// </summary>
    protected virtual void SendIapCompletedEventInternal(
        string key,
        IAPSuccessEventData eventData,
        EventParameters? data
    ) { }

    protected virtual void SendUserPropertyInternal(string key, object? value) { }

    protected virtual void AddUserPropertyInternal(string key, double value) { }

    protected virtual void SetUserIdInternal(string id) { }

    private static string GetTypeName(object? value) =>
        value switch
        {
            null or string => "string",
            int => "int",
            bool => "bool",
            _ => "double",
        };

    private void Call(string eventType, string key, EventParameters? data, Action<EventParameters?> send)
    {
        if (isInitialized)
        {
            send(data);
            return;
        }

        if (eventQueue.Count == MaxQueuedCalls)
        {
            eventQueue.Dequeue();
        }

        // Copy the parameters, because the caller may modify them afterwards.
        var copy = data == null ? null : new EventParameters(data);
        eventQueue.Enqueue(() => send(copy));
        Log.Info($"[Numbers] {ServiceType} Queued {eventType}: {key}");
    }
}
