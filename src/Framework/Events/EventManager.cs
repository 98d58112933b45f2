namespace Lexora.Observer;

/// <summary>
/// The bus on which the parts of the game tell each other what has happened. A notify returns when every observer has
/// heard of it, in the order in which they subscribed.
/// </summary>
public sealed class EventManager : SceneSingleton<EventManager>
{
    /// <summary>One for each kind of event that was ever subscribed to.</summary>
    private readonly Dictionary<Type, Subject> subjects = [];

    /// <summary>The kinds of events that each class of observers handles.</summary>
    private readonly Dictionary<Type, Type[]> handled = [];

    public void Subscribe<T>(IEventObserver<T>? observer) => Subscribe(typeof(T), observer);

    public void Unsubscribe<T>(IEventObserver<T>? observer) => Unsubscribe(typeof(T), observer);

    /// <summary>Subscribes to every kind of event that the observer handles.</summary>
    public void SubscribeAll(IEventObserver observer)
    {
        foreach (var kind in GetEventTypes(observer))
        {
            Subscribe(kind, observer);
        }
    }

    public void UnsubscribeAll(IEventObserver observer)
    {
        foreach (var kind in GetEventTypes(observer))
        {
            Unsubscribe(kind, observer);
        }
    }

    public void Notify<T>(T eventData)
    {
        if (Find<T>() is { } subject)
        {
            subject.Notify(eventData);
            Log.Info(NotifiedText<T>.Value);
        }
    }

    /// <summary>Whether anybody ever subscribed, even if nobody is left.</summary>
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

    private void Subscribe(Type kind, IEventObserver? observer)
    {
        if (observer == null)
        {
            Log.Warning("[EventManager] Cannot subscribe null observer");
            return;
        }

        if (!subjects.TryGetValue(kind, out var subject))
        {
            subjects[kind] = subject = new(kind);
        }

        subject.Register(observer);
    }

    private void Unsubscribe(Type kind, IEventObserver? observer)
    {
        if (observer == null)
        {
            Log.Warning("[EventManager] Cannot unsubscribe null observer");
        }
        else if (subjects.TryGetValue(kind, out var subject))
        {
            subject.Unregister(observer);
            Log.Info($"[EventManager] Unsubscribed observer from {kind.Name} events");
        }
    }

    private Type[] GetEventTypes(IEventObserver observer)
    {
        var type = observer.GetType();
        if (!handled.TryGetValue(type, out var kinds))
        {
            handled[type] = kinds = [
                .. type.GetInterfaces()
                    .Where(static known =>
                        known.IsGenericType && known.GetGenericTypeDefinition() == typeof(IEventObserver<>)
                    )
                    .Select(static known => known.GenericTypeArguments[0]),
            ];
        }

        return kinds;
    }

    private Subject? Find<T>() => subjects.GetValueOrDefault(typeof(T));

    /// <summary>The log line of a notification, created once for each event type because it is written so often.</summary>
    private static class NotifiedText<T>
    {
        public static readonly string Value = $"[EventManager] Notified subscribers of {typeof(T).Name} event";
    }
}
