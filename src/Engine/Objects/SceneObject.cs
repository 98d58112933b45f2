namespace Lexora.Engine;

/// <summary>
/// A named node of the scene tree, with components and children. It can be built completely before it is added to a
/// stage.
/// </summary>
public sealed partial class SceneObject
{
    private readonly List<Component> components = [];
    private Box? box;
    private BitmapCache? bitmapCache;
    private Group? group;

    public SceneObject(string name = "") => Name = name;

    public string Name { get; set; }

    public IReadOnlyList<Component> Components => components;

    /// <summary>The object's rectangle. By default, it fills the parent.</summary>
    public Box Box => box ??= CreateDefaultBox();

    /// <summary>The component that caches the look of this object as a bitmap; null if there is none.</summary>
    internal BitmapCache? BitmapCache => bitmapCache;

    internal Group? Group => group;

    /// <summary>
    /// Adds a component. If the object is active, its <see cref="Component.OnCreated"/> and
    /// <see cref="Component.OnEnabled"/> run immediately.
    /// </summary>
    public T Add<T>(T component)
        where T : Component
    {
        if (component is Box newBox)
        {
            if (box != null && components.Contains(box))
            {
                throw new InvalidOperationException($"'{Name}' already has a box.");
            }

            box = newBox;
            children.ForEach(static child => child.InvalidateTransform());
        }

        bitmapCache = component as BitmapCache ?? bitmapCache;
        group = component as Group ?? group;

        component.Attach(this);
        components.Add(component);
        if (IsActiveInScene)
        {
            component.Create();
        }

        // Check this again, because the new component may have deactivated the object.
        if (IsActiveInScene)
        {
            component.UpdateEnabledState();
        }

        Invalidate();
        return component;
    }

    internal void Remove(Component component)
    {
        components.Remove(component);
        box = component == box ? null : box;
        bitmapCache = component == bitmapCache ? null : bitmapCache;
        group = component == group ? null : group;
        Invalidate();
    }

    /// <summary>Whether the object handles or blocks the pointer.</summary>
    internal bool IsHitTestVisible()
    {
        foreach (var component in components)
        {
            if (
                component.IsActiveAndEnabled
                && component
                    is Graphic { BlocksPointer: true }
                        or IPointerDown
                        or IPointerUp
                        or IPointerClick
                        or IPointerDrag
                        or IPointerHover
                        or IPointerDrop
                        or IPointerScroll
            )
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Returns the first component of the type on this object, or null.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (var component in components)
        {
            if (component is T found)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>Returns the first component of the type on this object or below it, in tree order, or null.</summary>
    public T? Find<T>(bool includeInactive = false)
        where T : class => FindAll<T>(includeInactive).FirstOrDefault();

    /// <summary>Returns all components of the type on this object and below it, in tree order.</summary>
    public IEnumerable<T> FindAll<T>(bool includeInactive = false)
        where T : class
    {
        if (!includeInactive && !active)
        {
            yield break;
        }

        foreach (var component in components)
        {
            if (component is T found)
            {
                yield return found;
            }
        }

        foreach (var child in children)
        {
            foreach (var found in child.FindAll<T>(includeInactive))
            {
                yield return found;
            }
        }
    }

    public override string ToString() => Name;

    /// <summary>
    /// Creates a box that isn't in the list of components, because other code may be enumerating that list.
    /// </summary>
    private Box CreateDefaultBox()
    {
        var defaultBox = new Box();
        defaultBox.Attach(this);
        return defaultBox;
    }
}
