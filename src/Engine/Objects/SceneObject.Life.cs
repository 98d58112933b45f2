namespace Lexora.Engine;

public sealed partial class SceneObject
{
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

        if (IsActiveInScene)
        {
            PutToSleep();
        }

        InvalidateParent();
        MarkDestroyed();
        Parent?.children.Remove(this);
        Parent?.ChildLayoutChanged();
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
            above.kept?.Forget();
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
    internal void AddSleeping(IEnumerable<SceneObject> added)
    {
        var arrived = added.ToArray();
        foreach (var child in arrived)
        {
            child.Parent = this;
            children.Add(child);
            child.EnterStage(Stage!);
            child.ParentMoved();
        }

        foreach (var child in arrived)
        {
            if (child.active)
            {
                child.CreateComponents();
            }
        }

        foreach (var child in arrived)
        {
            if (child.active)
            {
                child.EnableComponents();
            }
        }

        Invalidate();
    }

    /// <summary>A child came, went, moved in the order or changed its size: groups that arrange children look again.</summary>
    internal void ChildLayoutChanged()
    {
        if (Stage != null && layout != null)
        {
            Stage.ArrangeLater(layout);
        }
    }

    /// <summary>Creates every component of the tree first and enables them afterwards, so that none meets a half-made neighbour.</summary>
    internal void WakeUp()
    {
        CreateComponents();
        EnableComponents();
    }

    internal void CreateComponents()
    {
        // Index loops: a component may add others while it is created, or take itself away.
        for (var i = 0; i < components.Count && active;)
        {
            var component = components[i];
            component.Create();
            i += component.IsDestroyed ? 0 : 1;
        }

        for (var i = 0; i < children.Count && active; i++)
        {
            if (children[i].active)
            {
                children[i].CreateComponents();
            }
        }
    }

    internal void EnableComponents()
    {
        for (var i = 0; i < components.Count && active; i++)
        {
            components[i].UpdateEnabledState();
        }

        for (var i = 0; i < children.Count && active; i++)
        {
            if (children[i].active)
            {
                children[i].EnableComponents();
            }
        }
    }

    private void PutToSleep()
    {
        foreach (var component in components.ToArray())
        {
            component.Sleep();
        }

        foreach (var child in children.ToArray())
        {
            if (child.active)
            {
                child.PutToSleep();
            }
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
            child.MarkDestroyed();
        }

        Stage = null;
    }

    internal void Remove(Component component)
    {
        components.Remove(component);
        if (component == box)
        {
            box = null;
        }

        Invalidate();
    }
}
