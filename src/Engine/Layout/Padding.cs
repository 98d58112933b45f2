using System.Numerics;

namespace Lexora.Engine;

/// <summary>What a layout group leaves free between the sides of its box and its content.</summary>
public readonly record struct Padding(float Left, float Top, float Right, float Bottom)
{
    public Padding(float all)
        : this(all, all, all, all) { }

    public Vector2 Size => new(Left + Right, Top + Bottom);

    /// <summary>How far it moves the point, from 0 at the top left to 1 at the bottom right, to which the content keeps.</summary>
    public Vector2 ShiftAt(Vector2 align) => new Vector2(Left, Top) - align * Size;
}
