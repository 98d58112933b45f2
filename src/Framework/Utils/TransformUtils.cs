namespace OrreryGames.Utils;

/// <summary>Groups of which one child shows at a time.</summary>
public static class TransformUtils
{
    public static void EnableChild(this SceneObject parent, int index)
    {
        foreach (var child in parent.Children)
        {
            child.Active = false;
        }

        parent.Children[index].Active = true;
    }
}
