using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Clips everything below its object to the object's rounded box, or cuts that box out of it.</summary>
public sealed class Mask : Component
{
    public CornerRadius CornerRadius
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                if (IsAttached)
                {
                    Object.Invalidate();
                }
            }
        }
    }

    /// <summary>Cuts out the box instead of clipping to it.</summary>
    public bool CutsOut { get; init; }

    internal void Clip(SKCanvas canvas, SKRect box)
    {
        using var round = CornerRadius.ToRoundRect(box);
        canvas.ClipRoundRect(round, CutsOut ? SKClipOperation.Difference : SKClipOperation.Intersect, antialias: true);
    }
}
