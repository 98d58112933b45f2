namespace Lexora.Bridge;

/// <summary>
/// An object of the client that a platform library calls: the callback of a single call, or a permanent observer. The
/// library receives it as an argument and calls its methods by name, on a thread of its own. Exceptions of the client
/// are passed to <see cref="Failed"/> and never reach the library.
/// </summary>
/// <param name="interfaceName">
/// Full name of the library's interface that this object implements, separated by dots.
/// </param>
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

    /// <summary>Defines what happens when the library calls a method.</summary>
    protected void On(string method, Action<object?[]> body) => methods.Add(method, body);

    protected abstract void Failed(string method, Exception exception);
}
