namespace Lexora.Engine;

/// <summary>
/// A component that is called in every frame. An idle game has no frames; await <see cref="Component.Next"/> to request
/// one.
/// </summary>
/// <remarks>
/// Implement the method explicitly, as <c>void IUpdated.OnUpdate()</c>. The compiler then reports a missing interface.
/// </remarks>
public interface IUpdated
{
    void OnUpdate();
}

/// <summary>A component that is called in every frame, after all updates.</summary>
public interface ILateUpdated
{
    void OnLateUpdate();
}
