using System.Diagnostics.CodeAnalysis;
using Lexora.LocalBackend;

namespace Lexora.Services;

/// <summary>Runs a web host inside the game. It is created on first use.</summary>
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

    /// <summary>Does nothing if a host of the same name is already registered.</summary>
    protected override void OnCreated()
    {
        Object.StaysAcrossScenes = true;
        Web.LocalHosts.TryAdd(registration.Key, registration.Value);
    }

    protected override void OnDestroyed() => Web.LocalHosts.TryRemove(registration);
}
