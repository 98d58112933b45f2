using System.Diagnostics.CodeAnalysis;

namespace Lexora.Observer;

/// <summary>Receives one type of event. A class can implement it for several types.</summary>
public interface IEventObserver<in T> : IEventObserver
{
    void OnNotify(T eventData);
}

/// <summary>Base of all event observers. Components subscribe automatically while they are enabled.</summary>
/// <remarks>
/// The interfaces of a class determine which events it handles. The attribute keeps the compiler from removing them in
/// native builds.
/// </remarks>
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

/// <summary>
/// Marks a component that subscribes and unsubscribes itself, instead of automatically when it is enabled and disabled.
/// </summary>
public interface IManualEventObserver;
