using System.Numerics;

namespace Lexora.Engine;

/// <summary>Places children side by side or one below the other, in their order.</summary>
public sealed class Stack : LayoutGroup
{
    public bool Vertical { get; init; }

    public float Spacing { get; init; }

    /// <summary>Where the row lies when it is shorter than its box: 0 at the left or top, 1 at the right or bottom.</summary>
    public float Align { get; init; } = 0.5f;

    /// <summary>Makes the box as long as its content.</summary>
    public bool FitsContent { get; init; }

    public override void Arrange()
    {
        var children = ArrangedChildren().ToArray();
        var length = children.Sum(child => Along(child.Box.ActualSize)) + Spacing * Math.Max(0, children.Length - 1);
        if (FitsContent)
        {
            Box.Size = Vertical ? Box.Size with { Y = length } : Box.Size with { X = length };
        }

        // Seen from the point of the box that the row keeps to, so that it stays right when the box changes its size.
        var place = -length * Align;
        foreach (var child in children)
        {
            var box = child.Box;
            var size = Along(box.ActualSize);
            var middle = place + size / 2;
            box.Anchor = (Vertical ? Anchor.At(0.5f, 1 - Align) : Anchor.At(Align, 0.5f)) with { Pivot = new(0.5f) };
            box.Position = Vertical ? new(0, -middle) : new(middle, 0);
            place += size + Spacing;
        }
    }

    private float Along(Vector2 size) => Vertical ? size.Y : size.X;
}
