namespace Lexora.Engine;

public sealed partial class SceneObject
{
    private bool active = true;

    /// <summary>The stage this object lives on; none while it is only built.</summary>
    public Stage? Stage { get; private set; }

    /// <summary>Whether the object has left its stage for good.</summary>
    public bool IsDestroyed { get; private set; }

    /// <summary>Whether a root object stays when another scene opens.</summary>
    public bool StaysAcrossScenes { get; set; }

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

    /// <summary>Whether the object lives on a stage and it and all its parents are switched on.</summary>
    public bool IsActiveInScene =>
        Stage != null && active && !IsDestroyed && (Parent == null || Parent.IsActiveInScene);

    /// <summary>Takes the object and all below it away at the end of the frame.</summary>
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

    /// <summary>Takes the object and all below it away at once.</summary>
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

    /// <summary>Tells the screen, and every kept picture above, that something here looks different now.</summary>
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

    /// <summary>Adds objects without waking them one by one: together they are created, then enabled.</summary>
    internal void AddRange(IEnumerable<SceneObject> added)
    {
        var arrived = added.ToArray();
        foreach (var child in arrived)
        {
            child.Parent = this;
            children.Add(child);
            child.EnterStage(Stage!);
            child.InvalidateTransform();
        }

        foreach (var child in arrived)
        {
            child.CreateComponents();
        }

        foreach (var child in arrived)
        {
            child.EnableComponents();
        }

        Invalidate();
    }

    /// <summary>Creates every component of the tree first and enables them afterwards, so that none meets a half-made neighbour.</summary>
    internal void Activate()
    {
        CreateComponents();
        EnableComponents();
    }

    /// <remarks>
    /// Here and below, every call may switch, move or destroy any object, so each step asks anew whether it is still due.
    /// What a call adds comes to life by itself.
    /// </remarks>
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
