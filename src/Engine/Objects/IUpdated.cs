namespace Lexora.Engine;

/// <summary>A component that is called every frame. A game at rest has none: who needs one waits for it.</summary>
/// <remarks>Written as <c>void IUpdated.OnUpdate()</c>, it is never called in vain: without the interface it doesn't build.</remarks>
public interface IUpdated
{
    void OnUpdate();
}

/// <summary>A component that is called every frame, after all updates.</summary>
public interface ILateUpdated
{
    void OnLateUpdate();
}
