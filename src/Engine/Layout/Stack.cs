using System.Numerics;

namespace Lexora.Engine;

/// <summary>Places children side by side or one below the other, in their order.</summary>
public sealed class Stack : LayoutGroup
{
    public bool Vertical { get; init; }

    public float Spacing { get; init; }

    public Padding Padding { get; init; }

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
            var whole = length + Along(Padding.Size);
            Box.Size = Vertical ? Box.Size with { Y = whole } : Box.Size with { X = whole };
        }

        var align = Vertical ? new Vector2(0.5f, Align) : new(Align, 0.5f);
        var shift = Padding.ShiftAt(align);
        var place = -length * Align;
        foreach (var child in children)
        {
            var size = Along(child.Box.ActualSize);
            var middle = place + size / 2;
            Place(child, align, shift + (Vertical ? new(0, middle) : new(middle, 0)));
            place += size + Spacing;
        }
    }

    private float Along(Vector2 size) => Vertical ? size.Y : size.X;
}
