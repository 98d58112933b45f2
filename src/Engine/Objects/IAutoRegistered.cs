namespace Lexora.Engine;

/// <summary>
/// A component that is registered while it is enabled, for example in a list of listeners. Derived interfaces implement
/// both methods, so that a component only has to declare the interface.
/// </summary>
public interface IAutoRegistered
{
    /// <summary>Called when the component is enabled, just before its OnEnabled method.</summary>
    void Join();

    /// <summary>Called when the component is disabled, just before its OnDisabled method.</summary>
    void Leave();
}
