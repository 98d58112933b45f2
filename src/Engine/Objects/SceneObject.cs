namespace Lexora.Engine;

/// <summary>A named node of the scene's tree: it carries components and children, and is built before it comes to life.</summary>
public sealed partial class SceneObject
{
    private readonly List<Component> components = [];
    private Box? box;
    private BitmapCache? bitmapCache;
    private Group? group;

    public SceneObject(string name = "") => Name = name;

    public string Name { get; set; }

    public IReadOnlyList<Component> Components => components;

    /// <summary>The object's rectangle; without one of its own it fills its parent.</summary>
    public Box Box => box ??= CreateDefaultBox();

    /// <summary>The object's picture kept for quick drawing, if it asks for one.</summary>
    internal BitmapCache? BitmapCache => bitmapCache;

    internal Group? Group => group;

    /// <summary>Adds a component; on a living object it is created at once.</summary>
    public T Add<T>(T component)
        where T : Component
    {
        if (component is Box newBox)
        {
            if (box != null && components.Contains(box))
            {
                throw new InvalidOperationException($"'{Name}' has a box already.");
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

        // Its creation may have switched the object off.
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

    /// <summary>Whether it answers the pointer or stops it.</summary>
    internal bool IsHitTestVisible()
    {
        foreach (var component in components)
        {
            if (
                component.IsActiveAndEnabled
                && component
                    is Graphic { StopsPointer: true }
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

    /// <summary>The first component of the type on this object.</summary>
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

    /// <summary>The first component of the type on this object or below it, in tree order.</summary>
    public T? Find<T>(bool includeInactive = false)
        where T : class => FindAll<T>(includeInactive).FirstOrDefault();

    /// <summary>All components of the type on this object and below it, in tree order.</summary>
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

    /// <summary>A box that nobody asked for is no component: it must not turn up while others walk through them.</summary>
    private Box CreateDefaultBox()
    {
        var filling = new Box();
        filling.Attach(this);
        return filling;
    }
}
