namespace Lexora.Engine;

/// <summary>A component that is told when its object leaves the pool and when it returns.</summary>
public interface IPooled
{
    void OnSpawn();

    void OnDespawn();
}

/// <summary>Keeps objects of one kind for the next use instead of destroying them.</summary>
public sealed class ObjectPool(Func<SceneObject> make)
{
    private readonly Stack<SceneObject> available = new();

    public SceneObject Take(SceneObject parent)
    {
        SceneObject? next;
        while (available.TryPop(out next) && next.IsDestroyed) { }

        next ??= make();
        next.SetParent(parent, keepPlace: false);
        next.Active = true;
        foreach (var pooled in next.FindAll<IPooled>(includeInactive: true))
        {
            pooled.OnSpawn();
        }

        return next;
    }

    /// <summary>Gives an object back. It is switched off and stays under <paramref name="home"/>, out of the way of a parent that is cleared.</summary>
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
