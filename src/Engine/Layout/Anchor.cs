using System.Numerics;

namespace Lexora.Engine;

/// <summary>
/// Attaches a box to its parent: two points of the parent's rectangle (0 to 1, y up), and the pivot of the box itself.
/// </summary>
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

    /// <summary>Attaches a point of the box to the same point of its parent.</summary>
    public static Anchor At(float x, float y) => new(new(x, y), new(x, y), new(x, y));
}
