using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// A line along the outline of a shape. <paramref name="Inset"/> is the distance of the line's outer side from the
/// outline; negative values lie outside.
/// </summary>
public readonly record struct Edge(float Width, SKColor Color, float Inset = 0);
