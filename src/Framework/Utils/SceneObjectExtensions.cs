namespace OrreryGames.Utils;

/// <summary>Components that are looked up once and then remembered.</summary>
public static class SceneObjectExtensions
{
    /// <summary>The component in the field, which is looked up again when there is none or it was destroyed.</summary>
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

    /// <summary>The same for what is known by an interface alone. It stays in the field when it was destroyed.</summary>
    public static T? InterfaceNullCheckGetter<T>(
        this SceneObject sceneObject,
        ref T? component,
        bool includeChildren = false,
        bool includeInactive = false
    )
        where T : class => component ??= includeChildren ? sceneObject.Find<T>(includeInactive) : sceneObject.Get<T>();

    /// <summary>Shows the object at this place of a list, and hides the others.</summary>
    public static void ActivateAtIndex(this IReadOnlyList<SceneObject> objects, int index)
    {
        for (var place = 0; place < objects.Count; place++)
        {
            objects[place].Active = place == index;
        }
    }
}
