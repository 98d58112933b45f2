using System.Numerics;

namespace Lexora.Engine;

/// <summary>Where a box holds on to its parent: two corners of the parent's rectangle (0 to 1, y up) and the box's own pivot.</summary>
public readonly record struct Anchor(Vector2 Min, Vector2 Max, Vector2 Pivot)
{
    public static readonly Anchor TopLeft = At(0, 1);
    public static readonly Anchor Top = At(0.5f, 1);
    public static readonly Anchor TopRight = At(1, 1);
    public static readonly Anchor Left = At(0, 0.5f);
    public static readonly Anchor Center = At(0.5f, 0.5f);
    public static readonly Anchor Right = At(1, 0.5f);
    public static readonly Anchor BottomLeft = At(0, 0);
    public static readonly Anchor Bottom = At(0.5f, 0);
    public static readonly Anchor BottomRight = At(1, 0);
    public static readonly Anchor Fill = new(Vector2.Zero, Vector2.One, new(0.5f));

    /// <summary>Holds on to one point of the parent with the same point of the box.</summary>
    public static Anchor At(float x, float y) => new(new(x, y), new(x, y), new(x, y));
}
