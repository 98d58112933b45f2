namespace OrreryGames.Utils;

/// <summary>Groups of which one child shows at a time.</summary>
public static class TransformUtils
{
    public static void EnableChild(this SceneObject parent, int index)
    {
        parent.DisableChild();
        parent.Children[index].Active = true;
    }

    /// <summary>Hides every child.</summary>
    public static void DisableChild(this SceneObject parent)
    {
        foreach (var child in parent.Children)
        {
            child.Active = false;
        }
    }

    /// <summary>Destroys every child at the end of the frame.</summary>
    public static void ClearChildren(this SceneObject parent)
    {
        foreach (var child in parent.Children.Reverse().ToArray())
        {
            child.Destroy();
        }
    }

    /// <summary>Destroys every child at once.</summary>
    public static void ClearChildrenImmediate(this SceneObject parent)
    {
        foreach (var child in parent.Children.Reverse().ToArray())
        {
            child.DestroyNow();
        }
    }
}
