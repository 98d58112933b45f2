namespace Lexora.Engine;

/// <summary>
/// A component that registers itself somewhere while it is enabled. Libraries above the engine derive interfaces that
/// implement both methods, so that a component only has to list the interface.
/// </summary>
public interface IAutoRegistered
{
    /// <summary>Called just before the component is enabled.</summary>
    void Join();

    /// <summary>Called just before the component is disabled.</summary>
    void Leave();
}
