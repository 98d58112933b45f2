using System.Diagnostics.CodeAnalysis;

namespace Lexora.Observer;

/// <summary>Hears of one kind of event. A class implements it once for each kind it handles.</summary>
public interface IEventObserver<in T> : IEventObserver
{
    void OnNotify(T eventData);
}

/// <summary>Whoever hears of events. A component does while it is enabled, by itself.</summary>
/// <remarks>Programs that are compiled ahead keep the list of a class's interfaces: it says what the class handles.</remarks>
[DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.Interfaces)]
public interface IEventObserver : IAutoRegistered
{
    void IAutoRegistered.Join()
    {
        if (this is not IManualEventObserver)
        {
            EventManager.Instance.SubscribeAll(this);
        }
    }

    void IAutoRegistered.Leave()
    {
        if (this is not IManualEventObserver)
        {
            EventManager.Instance?.UnsubscribeAll(this);
        }
    }
}

/// <summary>Marks a component that hears of events at other times than while it is enabled: it subscribes and unsubscribes itself.</summary>
public interface IManualEventObserver;
