using System.Diagnostics.CodeAnalysis;
using Lexora.LocalBackend;

namespace Lexora.Services;

/// <summary>Lets a host of the web be in the game, for as long as that runs. It is made when somebody first asks it.</summary>
public abstract class InProcessHost<
    [DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicParameterlessConstructor)] T
> : Component
    where T : LocalHost
{
    private readonly Lazy<T> host;
    private readonly KeyValuePair<string, Func<HttpMessageHandler>> place;

    protected InProcessHost(string name)
    {
        host = new(Create);
        place = new(name, () => Host);
    }

    public T Host => host.Value;

    protected abstract T Create();

    /// <summary>Leaves it to another one that is there already.</summary>
    protected override void OnCreated()
    {
        Object.StaysAcrossScenes = true;
        Web.LocalHosts.TryAdd(place.Key, place.Value);
    }

    protected override void OnDestroyed() => Web.LocalHosts.TryRemove(place);
}
