namespace Skyloom.Execution;

/// <summary>
/// An object whose methods the platform library calls. Exceptions are logged and don't affect the library.
/// </summary>
public abstract class ClientProxy(string interfaceName) : PlatformProxy(interfaceName)
{
    protected override void Failed(string method, Exception exception) => AwaitableAsync.Log(method, exception);
}
