namespace Lexora.Engine;

public sealed partial class SceneObject
{
    private bool active = true;

    /// <summary>The stage that this object belongs to; null until it is added to one.</summary>
    public Stage? Stage { get; private set; }

    public bool IsDestroyed { get; private set; }

    /// <summary>Whether a root object is kept when another scene opens.</summary>
    public bool StaysAcrossScenes { get; set; }

    /// <summary>
    /// Whether the object itself is active. Its parents have to be active too: see <see cref="IsActiveInScene"/>.
    /// </summary>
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
            Parent?.InvalidateLayout();
            InvalidateParent();
            if (Stage == null || Parent is { IsActiveInScene: false })
            {
                return;
            }

            if (value)
            {
                Activate();
            }
            else
            {
                Deactivate();
            }
        }
    }

    /// <summary>Whether the object is on a stage, and it and all its parents are active.</summary>
    public bool IsActiveInScene =>
        Stage != null && active && !IsDestroyed && (Parent == null || Parent.IsActiveInScene);

    /// <summary>Destroys the object and everything below it at the end of the frame.</summary>
    public void Destroy()
    {
        if (Stage != null)
        {
            Stage.DestroyLater(this);
        }
        else
        {
            DestroyNow();
        }
    }

    /// <summary>Destroys the object and everything below it immediately.</summary>
    public void DestroyNow()
    {
        if (IsDestroyed)
        {
            return;
        }

        InvalidateParent();
        IsDestroyed = true;
        if (Stage != null)
        {
            Deactivate();
        }

        MarkDestroyed();
        Parent?.children.Remove(this);
        Parent?.InvalidateLayout();
        Parent = null;
    }

    /// <summary>
    /// Requests a redraw because something on this object looks different. Also discards the cached bitmaps that
    /// contain it.
    /// </summary>
    public void Invalidate()
    {
        if (Stage == null)
        {
            return;
        }

        for (var above = this; above != null; above = above.Parent)
        {
            above.bitmapCache?.Invalidate();
        }

        Stage.NeedsDrawing = true;
    }

    internal void InvalidateParent() => Parent?.Invalidate();

    internal void EnterStage(Stage stage)
    {
        Stage = stage;
        foreach (var child in children)
        {
            child.EnterStage(stage);
        }
    }

    /// <summary>Adds several objects. All of them are created before any is enabled.</summary>
    internal void AddRange(IEnumerable<SceneObject> added)
    {
        var newChildren = added.ToArray();
        foreach (var child in newChildren)
        {
            child.Parent = this;
            children.Add(child);
            child.EnterStage(Stage!);
            child.InvalidateTransform();
        }

        foreach (var child in newChildren)
        {
            child.CreateComponents();
        }

        foreach (var child in newChildren)
        {
            child.EnableComponents();
        }

        Invalidate();
    }

    /// <summary>
    /// Creates all components of this object and everything below it before enabling any. No component can then access
    /// an uninitialized one.
    /// </summary>
    internal void Activate()
    {
        CreateComponents();
        EnableComponents();
    }

    // Each callback can deactivate, move or destroy any object, so check before each call whether it is still needed.
    // Objects added by a callback initialize themselves.
    private void CreateComponents()
    {
        foreach (var component in components.ToArray())
        {
            if (IsActiveInScene)
            {
                component.Create();
            }
        }

        foreach (var child in children.ToArray())
        {
            child.CreateComponents();
        }
    }

    private void EnableComponents()
    {
        foreach (var component in components.ToArray())
        {
            if (IsActiveInScene)
            {
                component.UpdateEnabledState();
            }
        }

        foreach (var child in children.ToArray())
        {
            child.EnableComponents();
        }
    }

    private void Deactivate()
    {
        Stage!.Pointer.CancelInputOn(this);
        DeactivateComponents();
    }

    private void DeactivateComponents()
    {
        foreach (var component in components.ToArray())
        {
            if (!IsActiveInScene)
            {
                component.Deactivate();
            }
        }

        foreach (var child in children.ToArray())
        {
            child.DeactivateComponents();
        }
    }

    private void MarkDestroyed()
    {
        IsDestroyed = true;
        foreach (var component in components.ToArray())
        {
            component.End();
        }

        foreach (var child in children.ToArray())
        {
            if (child.Parent == this)
            {
                child.MarkDestroyed();
            }
        }

        Stage = null;
    }
}
