namespace Lexora.Engine;

/// <summary>
/// A component that takes part in something for as long as it is enabled. A library above the engine says in what, with an
/// interface of its own that brings both steps along, so that the component needs no line for it.
/// </summary>
public interface IAutoRegistered
{
    /// <summary>Just before the component is enabled.</summary>
    void Join();

    /// <summary>Just before the component is disabled.</summary>
    void Leave();
}
