namespace Lexora.Game.Tests;

/// <summary>Hears of one kind of event for a test.</summary>
internal sealed class Ear<T>(Action<T> hear) : IEventObserver<T>
{
    public void OnNotify(T eventData) => hear(eventData);
}
