using static Vex.Numbers.GameEventsData;

namespace Vex.Numbers;

/// <summary>Turns the game's calls into those of one service. What comes before the service has started waits for it.</summary>
public abstract class NumbersBase
{
    /// <summary>So many calls wait for a service; then the oldest go.</summary>
    private const int QueueLimit = 1000;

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

    /// <param name="kind">What the game calls such an event, for the log.</param>
    public void SendDesignEvent(string key, EventParameters? data, string kind = "design") =>
        Call($"{kind} event", key, data, copy => SendDesignEventInternal(key, copy));

    public void SendAdImpressionEvent(string key, AdRevenuePaidEventData eventData, EventParameters? data) =>
        Call("ad impression event", key, data, copy => SendAdImpressionEventInternal(key, eventData, copy));

    public void SendIapCompletedEvent(string key, IAPSuccessEventData eventData, EventParameters? data) =>
        Call("IAP completed event", key, data, copy => SendIapCompletedEventInternal(key, eventData, copy));

    /// <param name="key">The name that the service has for the property.</param>
    /// <param name="value">A text, a whole number, a truth or a fraction.</param>
    public void SendUserProperty(string key, object value) =>
        Call($"user property ({NameOf(value)})", key, null, _ => SendUserPropertyInternal(key, value));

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

    /// <summary>A service that learns of purchases from the store itself does nothing here.</summary>
    protected virtual void SendIapCompletedEventInternal(
        string key,
        IAPSuccessEventData eventData,
        EventParameters? data
    ) { }

    protected virtual void SendUserPropertyInternal(string key, object value) { }

    protected virtual void AddUserPropertyInternal(string key, double value) { }

    protected virtual void SetUserIdInternal(string id) { }

    private static string NameOf(object value) =>
        value switch
        {
            string => "string",
            int => "int",
            bool => "bool",
            _ => "double",
        };

    private void Call(string kind, string key, EventParameters? data, Action<EventParameters?> send)
    {
        if (isInitialized)
        {
            send(data);
            return;
        }

        if (eventQueue.Count == QueueLimit)
        {
            eventQueue.Dequeue();
        }

        // The caller may go on with its own.
        var copy = data == null ? null : new EventParameters(data);
        eventQueue.Enqueue(() => send(copy));
        Log.Info($"[Numbers] {ServiceType} Queued {kind}: {key}");
    }
}
