namespace OrreryGames.Utils;

/// <summary>Shows, hides and removes the children of an object.</summary>
public static class TransformUtils
{
    public static void EnableChild(this SceneObject parent, int index)
    {
        parent.DisableChild();
        parent.Children[index].Active = true;
    }

    /// <summary>Deactivates all children.</summary>
    public static void DisableChild(this SceneObject parent)
    {
        foreach (var child in parent.Children)
        {
            child.Active = false;
        }
    }

    /// <summary>Destroys all children at the end of the frame.</summary>
    public static void ClearChildren(this SceneObject parent)
    {
        foreach (var child in parent.Children.Reverse().ToArray())
        {
            child.Destroy();
        }
    }

    /// <summary>Destroys all children immediately.</summary>
    public static void ClearChildrenImmediate(this SceneObject parent)
    {
        foreach (var child in parent.Children.Reverse().ToArray())
        {
            child.DestroyNow();
        }
    }
}
