/*
 * Maps types to services that are created on demand. Registration stores a Lazy under each
 * contract type without running the factory. The first Resolve runs it, and the factory can
 * resolve its own dependencies from the container it receives, so creation is recursive. Dispose
 * clears the registrations, so resolving afterwards throws.
 */
using System.Collections.Concurrent;

namespace EmberwickGames.Ads.Internal;

/// <summary>
/// A container for dependency injection. Each service is created once, at its first use. Not thread-safe: any thread
/// can resolve services, but never two threads at the same time.
/// </summary>
internal sealed class ServiceContainer : IDisposable
{
    /// <summary>
    /// Contracts registered together share one Lazy, which is why they yield the same instance.
    /// </summary>
    private readonly ConcurrentDictionary<Type, Lazy<object>> services = [];

    /// <summary>Types of the services that are being created, used to detect circular dependencies.</summary>
    private readonly List<Type> resolving = [];

    public ServiceContainer RegisterDefault<T>()
        where T : class, new() => Register(static _ => new T());

    public ServiceContainer Register<T>(Func<ServiceContainer, T> factory)
        where T : class => RegisterForContracts(factory, typeof(T));

    /// <summary>Registers one service that can be resolved by several types.</summary>
    public ServiceContainer RegisterForContracts<T>(Func<ServiceContainer, T> factory, params Type[] contracts)
        where T : class => BindToContracts<T>(new(() => factory(this)), contracts);

    /// <summary>
    /// Such a Lazy counts as created from the start, so Dispose also disposes a registered
    /// instance.
    /// </summary>
    public ServiceContainer RegisterInstance<T>(T instance)
        where T : class => BindToContracts<T>(new(instance), typeof(T));

    public T Resolve<T>()
        where T : class => (T)Resolve(typeof(T));

    public object Resolve(Type type)
    {
        if (!services.TryGetValue(type, out var service))
        {
            throw new InvalidOperationException($"Service of type {type.Name} is not registered in the container.");
        }

        if (service.IsValueCreated)
        {
            return service.Value;
        }

        // If A needs B and B needs A, resolving A lists A, then B, and the second request for A
        // fails here with "A → B → A".
        if (resolving.Contains(type))
        {
            throw new InvalidOperationException(
                $"Circular dependency detected: {string.Join(" → ", resolving.Append(type).Select(static one => one.Name))}"
            );
        }

        resolving.Add(type);
        try
        {
            // If the factory throws, Lazy keeps the exception and throws it again on later calls,
            // without another attempt.
            return service.Value;
        }
        finally
        {
            resolving.Remove(type);
        }
    }

    public void Dispose()
    {
        foreach (var service in services.Values)
        {
            // Checking IsValueCreated avoids creating unused services just to dispose them. A
            // service with several contracts is visited once for each, so its Dispose must
            // tolerate repeated calls.
            if (service is { IsValueCreated: true, Value: IDisposable disposable })
            {
                disposable.Dispose();
            }
        }

        services.Clear();
    }

    private ServiceContainer BindToContracts<T>(Lazy<object> service, params Type[] contracts)
    {
        foreach (var contract in contracts)
        {
            if (!contract.IsAssignableFrom(typeof(T)))
            {
                throw new InvalidOperationException($"{typeof(T).Name} does not implement {contract.Name}.");
            }

            if (!services.TryAdd(contract, service))
            {
                throw new InvalidOperationException(
                    $"Service of type {contract.Name} is already registered in the container."
                );
            }
        }

        return this;
    }
}
