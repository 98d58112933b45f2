namespace Lexora.Analytics;

/// <summary>Base class of all analytics events, with the name and the services that receive the event.</summary>
public abstract class AbstractAnalyticsEvent
{
    /// <summary>Raised when any analytics event is sent.</summary>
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

/// <summary>An analytics event with data.</summary>
/// <param name="parameters">
/// Converts the data to parameters, in the order in which they are sent. Null for events without parameters.
/// </param>
public abstract class AnalyticsEvent<T>(Func<T, EventParameters>? parameters = null) : AbstractAnalyticsEvent
{
    public virtual void Raise(T data)
    {
        var eventParameters = parameters?.Invoke(data);
        var name = NameFor(data);
        Log.Info($"[Analytics] Raising {name} with data: {data} on services: {services}");
        NotifyAnyAnalyticsEventTriggered();
        Send(name, data, eventParameters);
        OnSent(data);
    }

    protected virtual string NameFor(T data) => eventName;

    protected virtual void Send(string name, T data, EventParameters? parameters) =>
        Numbers.SendDesignEvent(name, services, parameters);

    /// <summary>Called after the event has been sent, to send further events that depend on it.</summary>
    protected virtual void OnSent(T data) { }
}
