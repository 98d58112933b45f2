using SkiaSharp;

namespace Lexora.Engine;

/// <summary>A soft shadow below a thing, or with <paramref name="Grow"/> a glow around it.</summary>
public readonly record struct Shadow(float Offset, float Sigma, SKColor Colour, float Grow = 0);
