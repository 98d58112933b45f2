namespace Lexora.Bridge;

/// <summary>
/// An object of the client that a platform library calls: the callback of one call, or an observer that stays. The library
/// gets it as an argument and calls its methods by name, on a thread of its own. What the client throws then is told to
/// <see cref="Failed"/> and never reaches the library.
/// </summary>
/// <param name="interfaceName">The full name of the library's interface that this implements, with dots.</param>
public abstract class PlatformProxy(string interfaceName)
{
    private readonly Dictionary<string, Action<object?[]>> methods = [];

    public string Interface { get; } = interfaceName;

    public void Call(string method, params object?[] arguments)
    {
        CallLog.Write(Interface, method, "", arguments);
        try
        {
            var body = methods.GetValueOrDefault(method) ?? throw new MissingMethodException(Interface, method);
            body(arguments);
        }
        catch (Exception exception)
        {
            Failed(method, exception);
        }
    }

    /// <summary>Says what happens when the library calls a method.</summary>
    protected void On(string method, Action<object?[]> body) => methods.Add(method, body);

    protected abstract void Failed(string method, Exception exception);
}
