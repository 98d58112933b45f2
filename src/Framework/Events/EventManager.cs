namespace Lexora.Observer;

/// <summary>
/// The event bus. Notifying is synchronous: observers are called in the order in which they subscribed.
/// </summary>
public sealed class EventManager : SceneSingleton<EventManager>
{
    /// <summary>Observers by event type. An entry stays after its last observer has unsubscribed.</summary>
    private readonly Dictionary<Type, Subject> subjects = [];

    /// <summary>Event types handled by each observer class. Cached because they are found by reflection.</summary>
    private readonly Dictionary<Type, Type[]> handledTypes = [];

    public void Subscribe<T>(IEventObserver<T>? observer) => Subscribe(typeof(T), observer);

    public void Unsubscribe<T>(IEventObserver<T>? observer) => Unsubscribe(typeof(T), observer);

    /// <summary>Subscribes the observer to all event types that it handles.</summary>
    public void SubscribeAll(IEventObserver observer)
    {
        foreach (var eventType in GetEventTypes(observer))
        {
            Subscribe(eventType, observer);
        }
    }

    public void UnsubscribeAll(IEventObserver observer)
    {
        foreach (var eventType in GetEventTypes(observer))
        {
            Unsubscribe(eventType, observer);
        }
    }

    public void Notify<T>(T eventData)
    {
        if (Find<T>() is { } subject)
        {
            subject.Notify(eventData);
            Log.Detail(NotifiedText<T>.Value);
        }
    }

    /// <summary>
    /// Whether this event type has had an observer since its observers were last cleared, even if none is left.
    /// </summary>
    public bool HasSubscribers<T>() => Find<T>() != null;

    public int GetSubscriberCount<T>() => Find<T>()?.ObserverCount ?? 0;

    public void ClearSubscribers<T>()
    {
        if (Find<T>() is { } subject)
        {
            subject.Clear();
            subjects.Remove(typeof(T));
            Log.Info($"[EventManager] Cleared all subscribers for {typeof(T).Name}");
        }
    }

    public void ClearAllSubscribers()
    {
        subjects.Clear();
        Log.Info("[EventManager] Cleared all event subscribers");
    }

    public void LogEventSystemStatus()
    {
        Log.Info($"[EventManager] Event system status: {subjects.Count} event types registered");
        foreach (var type in subjects.Keys)
        {
            Log.Info($"  - {type.Name}: Active");
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Log.Info("[EventManager] Initialized");
    }

    protected override void OnDestroyed()
    {
        ClearAllSubscribers();
        Log.Info("[EventManager] Destroyed and cleaned up");
    }

    private void Subscribe(Type eventType, IEventObserver? observer)
    {
        if (observer == null)
        {
            Log.Warning("[EventManager] Cannot subscribe null observer");
            return;
        }

        if (!subjects.TryGetValue(eventType, out var subject))
        {
            subjects[eventType] = subject = new(eventType);
        }

        subject.Register(observer);
    }

    private void Unsubscribe(Type eventType, IEventObserver? observer)
    {
        if (observer == null)
        {
            Log.Warning("[EventManager] Cannot unsubscribe null observer");
        }
        else if (subjects.TryGetValue(eventType, out var subject))
        {
            subject.Unregister(observer);
            Log.Detail($"[EventManager] Unsubscribed observer from {eventType.Name} events");
        }
    }

    private Type[] GetEventTypes(IEventObserver observer)
    {
        var type = observer.GetType();
        if (!handledTypes.TryGetValue(type, out var types))
        {
            handledTypes[type] = types = [
                .. type.GetInterfaces()
                    .Where(static contract =>
                        contract.IsGenericType && contract.GetGenericTypeDefinition() == typeof(IEventObserver<>)
                    )
                    .Select(static contract => contract.GenericTypeArguments[0]),
            ];
        }

        return types;
    }

    private Subject? Find<T>() => subjects.GetValueOrDefault(typeof(T));

    /// <summary>Log line of a notification. Created once per event type, because notifications are frequent.</summary>
    private static class NotifiedText<T>
    {
        public static readonly string Value = $"[EventManager] Notified subscribers of {typeof(T).Name} event";
    }
}
