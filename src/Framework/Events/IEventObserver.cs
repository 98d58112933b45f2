namespace Lexora.Observer;

/// <summary>Hears of one kind of event. A class implements it once for each kind it handles.</summary>
public interface IEventObserver<in T>
{
    void OnNotify(T eventData);
}
