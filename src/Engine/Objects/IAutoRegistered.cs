namespace Lexora.Engine;

/// <summary>
/// A component that is registered while it is enabled, for example in a list of listeners. Derived interfaces implement
/// both methods, so that a component only has to declare the interface.
/// </summary>
public interface IAutoRegistered
{
    /// <summary>Called just before the component is enabled.</summary>
    void Join();

    /// <summary>Called just before the component is disabled.</summary>
    void Leave();
}
