using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// A line along the outline of a thing. Its outer side lies <paramref name="Inset"/> inside; less than 0 is outside.
/// </summary>
public readonly record struct Edge(float Width, SKColor Color, float Inset = 0);
