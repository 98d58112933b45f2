namespace Lexora.Observer;

/// <summary>The observers of one kind of event, in the order in which they came.</summary>
public sealed class Subject<T>
{
    /// <summary>Replaced on every change and never written to, so that a notify under way keeps its own list.</summary>
    private IEventObserver<T>[] observers = [];

    public int ObserverCount => observers.Length;

    public bool IsRegistered(IEventObserver<T>? observer) => observers.Contains(observer);

    public void Register(IEventObserver<T>? observer)
    {
        if (observer == null)
        {
            Log.Warning("[Subject] Cannot register null observer");
        }
        else if (IsRegistered(observer))
        {
            Log.Warning($"[Subject] Observer already registered for {typeof(T).Name} events");
        }
        else
        {
            observers = [.. observers, observer];
        }
    }

    public void Unregister(IEventObserver<T>? observer)
    {
        if (observer == null)
        {
            Log.Warning("[Subject] Cannot unregister null observer");
        }
        else if (!IsRegistered(observer))
        {
            Log.Warning($"[Subject] Observer was not registered for {typeof(T).Name} events");
        }
        else
        {
            observers = [.. observers.Where(other => !other.Equals(observer))];
            Log.Info($"[Subject] Unregistered observer for {typeof(T).Name} events. Remaining observers: {observers.Length}");
        }
    }

    /// <summary>Calls every observer. One that fails is logged and does not keep the others from hearing.</summary>
    public void Notify(T eventData)
    {
        if (observers.Length == 0)
        {
            Log.Warning($"[Subject] No observers to notify for {typeof(T).Name} event");
        }

        foreach (var observer in observers)
        {
            try
            {
                observer.OnNotify(eventData);
            }
            catch (Exception exception)
            {
                Log.Error($"[Subject] Error notifying observer {observer.GetType().Name} for {typeof(T).Name} event: "
                    + $"{exception.Message}\n{exception.StackTrace}");
            }
        }
    }

    public void Clear()
    {
        var count = observers.Length;
        observers = [];
        Log.Info($"[Subject] Cleared {count} observers for {typeof(T).Name} events");
    }
}
