using SkiaSharp;

namespace Lexora.Engine;

/// <summary>A soft shadow below a thing, or with <paramref name="Grow"/> a glow around it.</summary>
public readonly record struct Shadow(float Offset, float Sigma, SKColor Color, float Grow = 0)
{
    internal SKMaskFilter? Blur => Sigma > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Sigma) : null;

    /// <summary>The smallest rectangle that holds <paramref name="shape"/> and its shadow.</summary>
    public SKRect Around(SKRect shape)
    {
        if (Color.Alpha == 0)
        {
            return shape;
        }

        var soft = shape;
        soft.Offset(0, Offset);
        soft.Inflate(Grow + 3 * Sigma, Grow + 3 * Sigma);
        return SKRect.Union(shape, soft);
    }
}
