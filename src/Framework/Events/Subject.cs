namespace Lexora.Observer;

/// <summary>The observers of one event type, in the order in which they subscribed.</summary>
public sealed class Subject(Type eventType)
{
    /// <summary>
    /// The array is replaced on every change and never modified, so that observers can subscribe and unsubscribe during
    /// a notification.
    /// </summary>
    private IEventObserver[] observers = [];

    public int ObserverCount => observers.Length;

    public bool IsRegistered(IEventObserver? observer) => observers.Contains(observer);

    public void Register(IEventObserver? observer)
    {
        if (observer == null)
        {
            Log.Warning("[Subject] Cannot register null observer");
        }
        else if (IsRegistered(observer))
        {
            Log.Warning($"[Subject] Observer already registered for {eventType.Name} events");
        }
        else
        {
            observers = [.. observers, observer];
        }
    }

    public void Unregister(IEventObserver? observer)
    {
        if (observer == null)
        {
            Log.Warning("[Subject] Cannot unregister null observer");
        }
        else if (!IsRegistered(observer))
        {
            Log.Warning($"[Subject] Observer was not registered for {eventType.Name} events");
        }
        else
        {
            observers = [.. observers.Where(other => !other.Equals(observer))];
            Log.Detail(
                $"[Subject] Unregistered observer for {eventType.Name} events. Remaining observers: {observers.Length}"
            );
        }
    }

    /// <summary>Calls every observer. If one throws, the error is logged and the others are still called.</summary>
    public void Notify<T>(T eventData)
    {
        if (observers.Length == 0)
        {
            Log.Warning($"[Subject] No observers to notify for {eventType.Name} event");
        }

        foreach (var observer in observers)
        {
            try
            {
                ((IEventObserver<T>)observer).OnNotify(eventData);
            }
            catch (Exception exception)
            {
                Log.Error(
                    $"[Subject] Error notifying observer {observer.GetType().Name} for {eventType.Name} event: "
                        + $"{exception.WithStackTrace()}"
                );
            }
        }
    }

    public void Clear()
    {
        var count = observers.Length;
        observers = [];
        Log.Info($"[Subject] Cleared {count} observers for {eventType.Name} events");
    }
}
