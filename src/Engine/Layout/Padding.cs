using System.Numerics;

namespace Lexora.Engine;

/// <summary>Space between the sides of a layout group's box and its content.</summary>
public readonly record struct Padding(float Left, float Top, float Right, float Bottom)
{
    public Padding(float all)
        : this(all, all, all, all) { }

    public Vector2 Size => new(Left + Right, Top + Bottom);

    /// <summary>
    /// Returns how far the padding shifts content that is aligned to a point of the box. The point ranges from 0,0 at
    /// the top left to 1,1 at the bottom right.
    /// </summary>
    public Vector2 ShiftAt(Vector2 align) => new Vector2(Left, Top) - align * Size;
}
