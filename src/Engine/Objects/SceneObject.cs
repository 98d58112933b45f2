using System.Collections;
using System.Numerics;

namespace Lexora.Engine;

/// <summary>A named node of the scene's tree: it carries components and children, and is built before it comes to life.</summary>
public sealed partial class SceneObject : IEnumerable<SceneObject>
{
    private readonly List<SceneObject> children = [];
    private readonly List<Component> components = [];
    private Box? box;
    private KeptPicture? kept;
    private LayoutGroup? layout;
    private Group? group;
    private bool active = true;

    public SceneObject(string name = "") => Name = name;

    public string Name { get; set; }

    public SceneObject? Parent { get; private set; }

    public IReadOnlyList<SceneObject> Children => children;

    public IReadOnlyList<Component> Components => components;

    /// <summary>The stage this object lives on; none while it is only built.</summary>
    public Stage? Stage { get; private set; }

    /// <summary>Whether the object has left its stage for good.</summary>
    public bool IsDestroyed { get; private set; }

    /// <summary>Whether a root object stays when another scene opens.</summary>
    public bool StaysAcrossScenes { get; set; }

    /// <summary>The object's rectangle; without one of its own it fills its parent.</summary>
    public Box Box => box ??= FillingBox();

    /// <summary>The object's picture kept for quick drawing, if it asks for one.</summary>
    internal KeptPicture? Kept => kept;

    internal Group? Group => group;

    /// <summary>The object's own switch. Its parents' switches count too: see <see cref="IsActiveInScene"/>.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value)
            {
                return;
            }

            active = value;
            Parent?.ChildLayoutChanged();
            InvalidateParent();
            if (Stage == null || Parent is { IsActiveInScene: false })
            {
                return;
            }

            if (value)
            {
                WakeUp();
            }
            else
            {
                Rest();
            }
        }
    }

    /// <summary>Whether the object lives on a stage and it and all its parents are switched on.</summary>
    public bool IsActiveInScene => Stage != null && active && !IsDestroyed && (Parent == null || Parent.IsActiveInScene);

    /// <summary>The object and all that it lies in, up to the root.</summary>
    internal IEnumerable<SceneObject> SelfAndAbove
    {
        get
        {
            for (var above = this; above != null; above = above.Parent)
            {
                yield return above;
            }
        }
    }

    /// <summary>The place among the parent's children; later ones are drawn on top.</summary>
    public int SiblingIndex
    {
        get => Parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is not { } parent)
            {
                return;
            }

            parent.children.Remove(this);
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), this);
            parent.ChildLayoutChanged();
            InvalidateParent();
        }
    }

    public void MoveToFront() => SiblingIndex = int.MaxValue;

    public void MoveToBack() => SiblingIndex = 0;

    public void Add(SceneObject child) => child.SetParent(this, keepPlace: false);

    /// <summary>Adds a component; on a living object it is created at once.</summary>
    public T Add<T>(T component) where T : Component
    {
        if (component is Box newBox)
        {
            if (box != null && components.Contains(box))
            {
                throw new InvalidOperationException($"'{Name}' has a box already.");
            }

            box = newBox;
            children.ForEach(static child => child.ParentMoved());
        }

        kept = component as KeptPicture ?? kept;
        layout = component as LayoutGroup ?? layout;
        group = component as Group ?? group;

        component.Attach(this);
        components.Add(component);
        if (IsActiveInScene)
        {
            component.Create();
            component.UpdateEnabledState();
        }

        Invalidate();
        return component;
    }

    /// <summary>Puts the object under another parent. With <paramref name="keepPlace"/> it stays where it is on the screen.</summary>
    public void SetParent(SceneObject parent, bool keepPlace = true)
    {
        if (parent == Parent)
        {
            return;
        }

        if (IsDestroyed)
        {
            throw new InvalidOperationException($"'{Name}' was destroyed.");
        }

        if (parent.SelfAndAbove.Contains(this))
        {
            throw new InvalidOperationException($"'{Name}' can't move into itself.");
        }

        if (Stage != null && parent.Stage != Stage)
        {
            throw new InvalidOperationException($"'{Name}' can't leave its stage; destroy it instead.");
        }

        var place = keepPlace && Parent != null ? Box.CanvasPosition : (Vector2?)null;
        InvalidateParent();
        Parent?.children.Remove(this);
        Parent?.ChildLayoutChanged();
        Parent = parent;
        parent.children.Add(this);
        parent.ChildLayoutChanged();
        box?.MarkMoved();
        foreach (var child in children)
        {
            child.ParentMoved();
        }

        if (place is { } point)
        {
            Box.StayAt(point);
        }

        if (parent.Stage != null && Stage == null)
        {
            EnterStage(parent.Stage);
        }

        if (IsActiveInScene)
        {
            WakeUp();
        }
        else if (Stage != null)
        {
            Rest();
        }

        InvalidateParent();
    }

    /// <summary>The first component of the type on this object.</summary>
    public T? Get<T>() where T : class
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
    public T? Find<T>(bool includeInactive = false) where T : class => FindAll<T>(includeInactive).FirstOrDefault();

    /// <summary>All components of the type on this object and below it, in tree order.</summary>
    public IEnumerable<T> FindAll<T>(bool includeInactive = false) where T : class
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

    /// <summary>The object below this one at a path of names ("Card/Title").</summary>
    public SceneObject? Find(string path)
    {
        var current = this;
        foreach (var name in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            current = current.children.Find(child => child.Name == name);
            if (current == null)
            {
                return null;
            }
        }

        return current;
    }

    public IEnumerator<SceneObject> GetEnumerator() => children.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public override string ToString() => Name;

    /// <summary>A box that nobody asked for is no component: it must not turn up while others walk through them.</summary>
    private Box FillingBox()
    {
        var filling = new Box();
        filling.Attach(this);
        return filling;
    }

    internal void ParentMoved()
    {
        if (box != null)
        {
            box.MarkMoved();
            return;
        }

        foreach (var child in children)
        {
            child.ParentMoved();
        }
    }
}
