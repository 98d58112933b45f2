/*
 * Links scene objects into a tree and moves them between parents. Add goes through SetParent,
 * which rejects illegal moves, relinks both sides, and then brings transforms, stage and active
 * state in line with the new place. Child order is also drawing order, so a reorder requests both
 * a new layout and a redraw. The helpers at the end pass such changes on to layout groups and
 * boxes.
 */
using System.Collections;
using System.Numerics;

namespace Lexora.Engine;

public sealed partial class SceneObject : IEnumerable<SceneObject>
{
    private readonly List<SceneObject> children = [];

    public SceneObject? Parent { get; private set; }

    public IReadOnlyList<SceneObject> Children => children;

    /// <summary>The object itself and all its parents, up to the root.</summary>
    public IEnumerable<SceneObject> SelfAndAncestors
    {
        get
        {
            for (var above = this; above != null; above = above.Parent)
            {
                yield return above;
            }
        }
    }

    /// <summary>Position among the parent's children. Later ones are drawn on top.</summary>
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
            // The count is taken after the removal, so int.MaxValue means last: with A, B and C,
            // moving A clamps to 2 and gives B, C, A.
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), this);
            parent.InvalidateLayout();
            InvalidateParent();
        }
    }

    public void MoveToFront() => SiblingIndex = int.MaxValue;

    public void MoveToBack() => SiblingIndex = 0;

    public void Add(SceneObject child) => child.SetParent(this, keepPlace: false);

    /// <summary>
    /// Moves the object to another parent. With <paramref name="keepPlace"/>, it keeps its position on the screen.
    /// </summary>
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

        // The walk up starts at the new parent itself, so this rejects the object as well as its
        // descendants. A cycle would make walks to the root endless.
        if (parent.SelfAndAncestors.Contains(this))
        {
            throw new InvalidOperationException($"'{Name}' can't move into itself.");
        }

        if (Stage != null && parent.Stage != Stage)
        {
            throw new InvalidOperationException($"'{Name}' can't leave its stage; destroy it instead.");
        }

        // Read the position before relinking, while it still follows from the old parent.
        var position = keepPlace && Parent != null ? Box.CanvasPosition : (Vector2?)null;
        // Parent is still the old one here, so this discards cached bitmaps that show the object
        // there. The last call does the same for the new parent.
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

        if (position is { } point)
        {
            Box.SetCanvasPosition(point);
        }

        // IsActiveInScene is false without a stage, so the whole branch has to enter it before the
        // check below.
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

    /// <summary>Returns the object at a path of names below this one ("Card/Title"), or null.</summary>
    public SceneObject? Find(string path)
    {
        // An empty path returns this object. Each step takes the first child with the name and
        // doesn't go back to try a namesake.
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

    /// <summary>
    /// Requests a new layout because a child was added, removed, reordered or resized, or a text changed.
    /// </summary>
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

        // Without a box, there is nothing to reset here, but boxes further down still depend on
        // this place in the tree.
        foreach (var child in children)
        {
            child.InvalidateTransform();
        }
    }
}
