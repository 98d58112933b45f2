namespace OrreryGames.Utils;

/// <summary>Component lookups that are cached in the caller's field.</summary>
public static class SceneObjectExtensions
{
    /// <summary>
    /// Returns the cached component. Looks it up again if the field is null or the component was destroyed.
    /// </summary>
    public static T? ComponentNullCheckGetter<T>(
        this SceneObject sceneObject,
        ref T? component,
        bool includeChildren = false,
        bool includeInactive = false
    )
        where T : Component
    {
        if (component is not { IsDestroyed: false })
        {
            component = includeChildren ? sceneObject.Find<T>(includeInactive) : sceneObject.Get<T>();
        }

        return component;
    }

    /// <summary>
    /// Returns the cached component with this interface. Unlike <see cref="ComponentNullCheckGetter"/>, it also returns
    /// a destroyed one.
    /// </summary>
    public static T? InterfaceNullCheckGetter<T>(
        this SceneObject sceneObject,
        ref T? component,
        bool includeChildren = false,
        bool includeInactive = false
    )
        where T : class => component ??= includeChildren ? sceneObject.Find<T>(includeInactive) : sceneObject.Get<T>();

    /// <summary>Activates the object at this index and deactivates all others.</summary>
    public static void ActivateAtIndex(this IReadOnlyList<SceneObject> objects, int index)
    {
        for (var i = 0; i < objects.Count; i++)
        {
            objects[i].Active = i == index;
        }
    }
}
