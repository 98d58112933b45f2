namespace Lexora.Engine;

/// <summary>A component that is notified when its object leaves the pool and when it returns.</summary>
public interface IPooled
{
    void OnSpawn();

    void OnDespawn();
}

/// <summary>Keeps unused objects for reuse instead of destroying them.</summary>
public sealed class ObjectPool(Func<SceneObject> create)
{
    private readonly Stack<SceneObject> available = new();

    public SceneObject Take(SceneObject parent)
    {
        SceneObject? next;
        while (available.TryPop(out next) && next.IsDestroyed) { }

        next ??= create();
        next.SetParent(parent, keepPlace: false);
        next.Active = true;
        foreach (var pooled in next.FindAll<IPooled>(includeInactive: true))
        {
            pooled.OnSpawn();
        }

        return next;
    }

    /// <summary>
    /// Returns an object to the pool. It is deactivated and moved to <paramref name="home"/>, so that clearing its
    /// former parent doesn't destroy it.
    /// </summary>
    public void Return(SceneObject used, SceneObject home)
    {
        if (used.IsDestroyed || available.Contains(used))
        {
            return;
        }

        foreach (var pooled in used.FindAll<IPooled>(includeInactive: true))
        {
            pooled.OnDespawn();
        }

        used.Active = false;
        used.SetParent(home, keepPlace: false);
        available.Push(used);
    }
}
