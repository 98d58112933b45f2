namespace Lexora.Observer;

/// <summary>
/// The bus on which the parts of the game tell each other what has happened. A notify returns when every observer has
/// heard of it, in the order in which they subscribed.
/// </summary>
public sealed class EventManager : SceneSingleton<EventManager>
{
    /// <summary>A <see cref="Subject{T}"/> for each kind of event that was ever subscribed to.</summary>
    private readonly Dictionary<Type, object> subjects = [];

    public void Subscribe<T>(IEventObserver<T>? observer)
    {
        if (observer == null)
        {
            Log.Warning("[EventManager] Cannot subscribe null observer");
            return;
        }

        if (Find<T>() is not { } subject)
        {
            subjects[typeof(T)] = subject = new Subject<T>();
        }

        subject.Register(observer);
    }

    public void Unsubscribe<T>(IEventObserver<T>? observer)
    {
        if (observer == null)
        {
            Log.Warning("[EventManager] Cannot unsubscribe null observer");
        }
        else if (Find<T>() is { } subject)
        {
            subject.Unregister(observer);
            Log.Info($"[EventManager] Unsubscribed observer from {typeof(T).Name} events");
        }
    }

    /// <summary>Subscribes to every kind of event that the observer handles.</summary>
    public void SubscribeAll(object observer) => CallForEachKind(nameof(Subscribe), observer);

    public void UnsubscribeAll(object observer) => CallForEachKind(nameof(Unsubscribe), observer);

    public void Notify<T>(T eventData)
    {
        if (Find<T>() is { } subject)
        {
            subject.Notify(eventData);
            Log.Info($"[EventManager] Notified subscribers of {typeof(T).Name} event");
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

    private void CallForEachKind(string method, object observer)
    {
        foreach (var handled in observer.GetType().GetInterfaces())
        {
            if (handled.IsGenericType && handled.GetGenericTypeDefinition() == typeof(IEventObserver<>))
            {
                typeof(EventManager).GetMethod(method)!.MakeGenericMethod(handled.GenericTypeArguments).Invoke(this, [observer]);
            }
        }
    }

    private Subject<T>? Find<T>() => (Subject<T>?)subjects.GetValueOrDefault(typeof(T));
}
