using SkiaSharp;

namespace Lexora.Engine;

/// <summary>A flat colour, or a gradient from top to bottom.</summary>
public readonly record struct Fill(SKColor Top, SKColor Bottom)
{
    public static implicit operator Fill(SKColor colour) => new(colour, colour);
}
