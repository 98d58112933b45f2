using System.Diagnostics.CodeAnalysis;
using Lexora.LocalBackend;

namespace Lexora.Services;

/// <summary>Runs a local web server inside the game. The server is created on first use.</summary>
public abstract class InProcessHost<
    [DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicParameterlessConstructor)] T
> : Component
    where T : LocalHost
{
    private readonly Lazy<T> host;
    private readonly KeyValuePair<string, Func<HttpMessageHandler>> registration;

    protected InProcessHost(string name)
    {
        host = new(Create);
        registration = new(name, () => Host);
    }

    public T Host => host.Value;

    protected abstract T Create();

    /// <summary>Registers the server, unless one with the same name is already registered.</summary>
    protected override void OnCreated()
    {
        Object.StaysAcrossScenes = true;
        Web.LocalHosts.TryAdd(registration.Key, registration.Value);
    }

    protected override void OnDestroyed() => Web.LocalHosts.TryRemove(registration);
}
