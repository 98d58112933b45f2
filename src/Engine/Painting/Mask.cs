using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Cuts everything below its object to its rounded box, or cuts that box out of it.</summary>
public sealed class Mask : Component
{
    public CornerRadius CornerRadius { get; init; }

    /// <summary>Leaves a hole instead of a window.</summary>
    public bool CutsOut { get; init; }

    internal void Clip(SKCanvas canvas, SKRect box)
    {
        using var round = CornerRadius.Round(box);
        canvas.ClipRoundRect(round, CutsOut ? SKClipOperation.Difference : SKClipOperation.Intersect, antialias: true);
    }
}
