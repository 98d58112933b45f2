namespace Skyloom.Execution;

/// <summary>What the platform library calls in the client. An error in there is told in the log, and the library goes on.</summary>
public abstract class ClientProxy(string interfaceName) : PlatformProxy(interfaceName)
{
    protected override void Failed(string method, Exception exception) => AwaitableAsync.Log(method, exception);
}
