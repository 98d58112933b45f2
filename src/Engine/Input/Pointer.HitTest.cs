using System.Numerics;

namespace Lexora.Engine;

public sealed partial class Pointer
{
    /// <summary>While it blocks, no new press or scroll arrives; a press that has begun still ends.</summary>
    public InputBlocker Blocker { get; } = new();

    /// <summary>The topmost object at a point that the pointer can't pass through.</summary>
    public SceneObject? ObjectAt(Vector2 position) => ObjectsAt(position).FirstOrDefault();

    /// <summary>All that lies at a point and answers the pointer or stops it, from the topmost down.</summary>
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

    /// <summary>What a press would begin on now.</summary>
    private SceneObject? PressTargetAt(Vector2 position)
    {
        var touched = InteractableAt(position);
        return
            Blocker.IsBlocked
            && touched?.SelfAndAncestors.Any(static above => above.Group is { IgnoresBlocker: true }) != true
            ? null
            : touched;
    }

    /// <summary>What can be used at a point: nothing where a group stops the pointer without answering it.</summary>
    private SceneObject? InteractableAt(Vector2 position)
    {
        var touched = ObjectAt(position);
        return touched?.SelfAndAncestors.Any(static above => above.Group is { Interactable: false }) == true
            ? null
            : touched;
    }

    /// <summary>Goes through a tree in the order in which it is drawn, so that the topmost comes last.</summary>
    /// <param name="isHidden">Whether a mask hides it here. What is raised comes out of the mask.</param>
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

        if (!isHidden && sceneObject.IsHitTestVisible() && sceneObject.Box.Contains(position))
        {
            touched.Add(sceneObject);
        }

        isHidden |= sceneObject.Get<Mask>() is { } mask && mask.CutsOut == sceneObject.Box.Contains(position);
        foreach (var child in sceneObject.Children)
        {
            HitTest(child, position, order, isHidden, touched, raised);
        }
    }
}
