namespace Lexora.Game.Tests;

/// <summary>Calls a delegate for each event of a type.</summary>
internal sealed class EventListener<T>(Action<T> receive) : IEventObserver<T>
{
    public void OnNotify(T eventData) => receive(eventData);
}
