using SkiaSharp;

namespace Lexora.Engine;

/// <summary>A soft shadow below a shape. With <paramref name="Grow"/>, it becomes a glow around the shape.</summary>
public readonly record struct Shadow(float Offset, float Sigma, SKColor Color, float Grow = 0)
{
    internal SKMaskFilter? Blur => Sigma > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Sigma) : null;

    /// <summary>The smallest rectangle that contains <paramref name="shape"/> and its shadow.</summary>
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
