using System.Numerics;

namespace Lexora.Engine;

/// <summary>Arranges children in a row or a column.</summary>
public sealed class Stack : LayoutGroup
{
    public bool IsVertical { get; init; }

    public float Spacing { get; init; }

    public Padding Padding { get; init; }

    /// <summary>Alignment of the content in a longer box: 0 is left or top, 1 is right or bottom.</summary>
    public float Align { get; init; } = 0.5f;

    /// <summary>Adapts the length of the box to its content.</summary>
    public bool FitsContent { get; init; }

    public override void Arrange()
    {
        var children = ArrangedChildren().ToArray();
        var length = children.Sum(child => Along(child.Box.ActualSize)) + Spacing * Math.Max(0, children.Length - 1);
        if (FitsContent)
        {
            var total = length + Along(Padding.Size);
            Box.Size = IsVertical ? Box.Size with { Y = total } : Box.Size with { X = total };
        }

        var align = IsVertical ? new Vector2(0.5f, Align) : new(Align, 0.5f);
        var shift = Padding.ShiftAt(align);
        var offset = -length * Align;
        foreach (var child in children)
        {
            var size = Along(child.Box.ActualSize);
            var center = offset + size / 2;
            Place(child, align, shift + (IsVertical ? new(0, center) : new(center, 0)));
            offset += size + Spacing;
        }
    }

    private float Along(Vector2 size) => IsVertical ? size.Y : size.X;
}
