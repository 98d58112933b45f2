using System.Collections;
using System.Numerics;

namespace Lexora.Engine;

public sealed partial class SceneObject : IEnumerable<SceneObject>
{
    private readonly List<SceneObject> children = [];

    public SceneObject? Parent { get; private set; }

    public IReadOnlyList<SceneObject> Children => children;

    /// <summary>The object and all that it lies in, up to the root.</summary>
    internal IEnumerable<SceneObject> SelfAndAncestors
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
            parent.InvalidateLayout();
            InvalidateParent();
        }
    }

    public void MoveToFront() => SiblingIndex = int.MaxValue;

    public void MoveToBack() => SiblingIndex = 0;

    public void Add(SceneObject child) => child.SetParent(this, keepPlace: false);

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

        if (parent.SelfAndAncestors.Contains(this))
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
        Parent?.InvalidateLayout();
        Parent = parent;
        parent.children.Add(this);
        parent.InvalidateLayout();
        box?.InvalidateTransform();
        foreach (var child in children)
        {
            child.InvalidateTransform();
        }

        if (place is { } point)
        {
            Box.SetCanvasPosition(point);
        }

        if (parent.Stage != null && Stage == null)
        {
            EnterStage(parent.Stage);
        }

        if (IsActiveInScene)
        {
            Activate();
        }
        else if (Stage != null)
        {
            Deactivate();
        }

        InvalidateParent();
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

    /// <summary>A child came, went, moved in the order or changed its size, or the text is another: its layouts look again.</summary>
    internal void InvalidateLayout()
    {
        foreach (var component in components)
        {
            if (component is LayoutGroup layout)
            {
                Stage?.ArrangeLater(layout);
            }
        }
    }

    internal void InvalidateTransform()
    {
        if (box != null)
        {
            box.InvalidateTransform();
            return;
        }

        foreach (var child in children)
        {
            child.InvalidateTransform();
        }
    }
}
