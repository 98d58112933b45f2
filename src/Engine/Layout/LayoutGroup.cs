using System.Numerics;

namespace Lexora.Engine;

/// <summary>Places the children of its object, or fits its box to them or to its text. It does so before the next picture, or at once when asked.</summary>
public abstract class LayoutGroup : Component
{
    /// <summary>Does so now.</summary>
    public abstract void Arrange();

    protected override void OnEnabled() => Object.Stage?.ArrangeLater(this);

    protected IEnumerable<SceneObject> ArrangedChildren() =>
        Object.Children.Where(static child => child.Active && child.Get<IgnoreLayout>() == null);

    /// <summary>Puts the middle of a child at a distance, y down, from the point of the box to which the content keeps, so that it stays right when the box changes its size.</summary>
    /// <param name="align">That point: 0,0 at the top left, 1,1 at the bottom right.</param>
    protected static void Place(SceneObject child, Vector2 align, Vector2 middle)
    {
        child.Box.Anchor = Anchor.At(align.X, 1 - align.Y) with { Pivot = new(0.5f) };
        child.Box.Position = new(middle.X, -middle.Y);
    }

    /// <summary>A group that is switched off arranges when it is switched on again.</summary>
    internal void ArrangeIfActive()
    {
        if (IsActiveAndEnabled)
        {
            Guard(static self => ((LayoutGroup)self).Arrange(), nameof(Arrange));
        }
    }
}

/// <summary>Keeps an object out of the layout group around it.</summary>
public sealed class IgnoreLayout : Component;
