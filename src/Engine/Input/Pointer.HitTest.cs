using System.Numerics;

namespace Lexora.Engine;

public sealed partial class Pointer
{
    /// <summary>Blocks new presses and scrolling. A press that has already started can still end.</summary>
    public InputBlocker Blocker { get; } = new();

    /// <summary>The topmost object that handles or blocks the pointer at a point.</summary>
    public SceneObject? ObjectAt(Vector2 position) => ObjectsAt(position).FirstOrDefault();

    /// <summary>All objects that handle or block the pointer at a point, topmost first.</summary>
    public IReadOnlyList<SceneObject> ObjectsAt(Vector2 position)
    {
        var touched = new List<SceneObject>();
        var raised = new List<SceneObject>();
        HitTest(stage.Root, position, 0, isHidden: false, touched, raised);
        while (raised.Count > 0)
        {
            var next = raised.MinBy(static sceneObject => sceneObject.Group!.Order)!;
            raised.Remove(next);
            HitTest(next, position, next.Group!.Order, isHidden: false, touched, raised);
        }

        touched.Reverse();
        return touched;
    }

    /// <summary>The object on which a press would start now.</summary>
    private SceneObject? PressTargetAt(Vector2 position)
    {
        var touched = InteractableAt(position);
        return
            Blocker.IsBlocked
            && touched?.SelfAndAncestors.Any(static above => above.Group is { IgnoresBlocker: true }) != true
            ? null
            : touched;
    }

    /// <summary>
    /// The object that can be used at a point; null if it belongs to a group that isn't interactable.
    /// </summary>
    private SceneObject? InteractableAt(Vector2 position)
    {
        var touched = ObjectAt(position);
        return touched?.SelfAndAncestors.Any(static above => above.Group is { Interactable: false }) == true
            ? null
            : touched;
    }

    /// <summary>Traverses a tree in drawing order, so that the topmost object comes last.</summary>
    /// <param name="isHidden">
    /// Whether a mask hides the objects at this point. The mask doesn't affect groups with a higher
    /// <see cref="Group.Order"/>.
    /// </param>
    private void HitTest(
        SceneObject sceneObject,
        Vector2 position,
        int order,
        bool isHidden,
        List<SceneObject> touched,
        List<SceneObject> raised
    )
    {
        var group = sceneObject.Group;
        if (!sceneObject.Active || group is { BlocksPointer: false } or { Alpha: <= 0 })
        {
            return;
        }

        if (group != null && group.Order > order)
        {
            raised.Add(sceneObject);
            return;
        }

        var box = sceneObject.Box;
        if (!isHidden && sceneObject.IsHitTestVisible() && box.Contains(position, box.TouchMargin))
        {
            touched.Add(sceneObject);
        }

        isHidden |= sceneObject.Get<Mask>() is { } mask && mask.CutsOut == box.Contains(position);
        foreach (var child in sceneObject.Children)
        {
            HitTest(child, position, order, isHidden, touched, raised);
        }
    }
}
