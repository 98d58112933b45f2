namespace Lexora.Analytics;

/// <summary>An analytics event: its name and the services that hear of it.</summary>
public abstract class AbstractAnalyticsEvent
{
    /// <summary>Raised with every event.</summary>
    public static event Action? OnAnyAnalyticsEventTriggered;

    public string eventName { get; init; } = "";

    public AnalyticsService services { get; init; }

    protected static void NotifyAnyAnalyticsEventTriggered()
    {
        foreach (var listener in Delegate.EnumerateInvocationList(OnAnyAnalyticsEventTriggered))
        {
            LogService.Try(listener);
        }
    }
}

/// <summary>An event that is told with a record of what has happened.</summary>
/// <param name="parameters">Makes the parameters of a record, in their order; none for an event that has none.</param>
public abstract class AnalyticsEvent<T>(Func<T, EventParameters>? parameters = null) : AbstractAnalyticsEvent
{
    public virtual void Raise(T data)
    {
        var given = parameters?.Invoke(data);
        var name = NameFor(data);
        Log.Info($"[Analytics] Raising {name} with data: {given} on services: {services}");
        NotifyAnyAnalyticsEventTriggered();
        Send(name, data, given);
        OnSent(data);
    }

    protected virtual string NameFor(T data) => eventName;

    protected virtual void Send(string name, T data, EventParameters? parameters) =>
        Numbers.SendDesignEvent(name, services, parameters);

    /// <summary>What is sent after the event and because of it.</summary>
    protected virtual void OnSent(T data) { }
}
