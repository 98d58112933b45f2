using SkiaSharp;

namespace Lexora.Engine;

/// <summary>A line along the outline of a body, <paramref name="Inset"/> inside it.</summary>
public readonly record struct Edge(float Width, SKColor Colour, float Inset = 0);
