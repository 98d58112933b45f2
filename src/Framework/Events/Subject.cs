namespace Lexora.Observer;

/// <summary>The observers of one kind of event, in the order in which they came.</summary>
public sealed class Subject(Type kind)
{
    /// <summary>Replaced on every change and never written to, so that a notify under way keeps its own list.</summary>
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
            Log.Warning($"[Subject] Observer already registered for {kind.Name} events");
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
            Log.Warning($"[Subject] Observer was not registered for {kind.Name} events");
        }
        else
        {
            observers = [.. observers.Where(other => !other.Equals(observer))];
            Log.Info(
                $"[Subject] Unregistered observer for {kind.Name} events. Remaining observers: {observers.Length}"
            );
        }
    }

    /// <summary>Calls every observer. One that fails is logged and does not keep the others from hearing.</summary>
    public void Notify<T>(T eventData)
    {
        if (observers.Length == 0)
        {
            Log.Warning($"[Subject] No observers to notify for {kind.Name} event");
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
                    $"[Subject] Error notifying observer {observer.GetType().Name} for {kind.Name} event: "
                        + $"{exception.WithStackTrace()}"
                );
            }
        }
    }

    public void Clear()
    {
        var count = observers.Length;
        observers = [];
        Log.Info($"[Subject] Cleared {count} observers for {kind.Name} events");
    }
}
