using System.Numerics;

namespace Lexora.Engine;

/// <summary>
/// Arranges the children of its object, or fits its box to its content. This happens before the next frame is drawn, or
/// immediately when <see cref="Arrange"/> is called.
/// </summary>
public abstract class LayoutGroup : Component
{
    /// <summary>Updates the layout immediately.</summary>
    public abstract void Arrange();

    protected override void OnEnabled() => Object.Stage?.ArrangeLater(this);

    protected IEnumerable<SceneObject> ArrangedChildren() =>
        Object.Children.Where(static child => child.Active && child.Get<IgnoreLayout>() == null);

    /// <summary>
    /// Positions a child relative to an alignment point of the box, so that the layout stays correct when the box is
    /// resized.
    /// </summary>
    /// <param name="align">The alignment point: 0,0 is the top left, 1,1 the bottom right.</param>
    /// <param name="center">Distance of the child's center from that point, y down.</param>
    protected static void Place(SceneObject child, Vector2 align, Vector2 center)
    {
        child.Box.Anchor = Anchor.At(align.X, 1 - align.Y) with { Pivot = new(0.5f) };
        child.Box.Position = new(center.X, -center.Y);
    }

    /// <summary>
    /// Updates the layout if the group is enabled. A disabled group is arranged when it is enabled again.
    /// </summary>
    internal void ArrangeIfActive()
    {
        if (IsActiveAndEnabled)
        {
            Guard(static self => ((LayoutGroup)self).Arrange(), nameof(Arrange));
        }
    }
}

/// <summary>Excludes an object from the layout group around it.</summary>
public sealed class IgnoreLayout : Component;
