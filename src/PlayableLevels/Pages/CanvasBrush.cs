/*
 * Supplies the color or shader that fills and strokes put on an SKPaint. A gradient collects stops
 * in any order and builds its shader on first use. A brush refers to its gradient, so stops added
 * later still show at the next Apply.
 */
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>A fill or stroke style: a color or a gradient.</summary>
internal sealed class CanvasBrush
{
    public static readonly CanvasBrush Black = new(SKColors.Black, null);

    private readonly SKColor color;
    private readonly CanvasGradient? gradient;

    private CanvasBrush(SKColor color, CanvasGradient? gradient) => (this.color, this.gradient) = (color, gradient);

    public static CanvasBrush Of(SKColor color) => new(color, null);

    /// <summary>
    /// Opaque black keeps the paint's alpha at 255, so only the alpha given to Apply fades the
    /// gradient.
    /// </summary>
    public static CanvasBrush Of(CanvasGradient gradient) => new(SKColors.Black, gradient);

    public byte Alpha => color.Alpha;

    public void Apply(SKPaint paint, float alpha)
    {
        paint.Color = color.WithAlpha((byte)MathF.Round(color.Alpha * alpha));
        // A solid color assigns null, which clears a shader left on a reused paint.
        paint.Shader = gradient?.Shader;
    }
}

/// <summary>A linear or radial gradient.</summary>
internal sealed class CanvasGradient(Func<SKColor[], float[], SKShader> createShader)
{
    private readonly List<(float Offset, SKColor Color)> stops = [];
    private SKShader? shader;

    public SKShader Shader => shader ??= CreateShader();

    public static CanvasGradient Linear(SKPoint start, SKPoint end) =>
        new((colors, offsets) => SKShader.CreateLinearGradient(start, end, colors, offsets, SKShaderTileMode.Clamp));

    /// <summary>
    /// Creates a gradient between two circles. Unlike in browsers, both circles have the same center.
    /// </summary>
    public static CanvasGradient Radial(SKPoint center, float innerRadius, float outerRadius)
    {
        // Keeps the division below from dividing by zero.
        var radius = Math.Max(outerRadius, 0.001f);
        // Skia measures offsets from the center, so they are remapped to start at the inner
        // circle. With radii 20 and 100, offset 0 becomes 0.2 and 0.5 becomes 0.6.
        return new(
            (colors, offsets) =>
                SKShader.CreateRadialGradient(
                    center,
                    radius,
                    colors,
                    [.. offsets.Select(offset => (innerRadius + offset * (outerRadius - innerRadius)) / radius)],
                    SKShaderTileMode.Clamp
                )
        );
    }

    public void Add(float offset, SKColor color)
    {
        stops.Add((Math.Clamp(offset, 0, 1), color));
        shader = null;
    }

    private SKShader CreateShader()
    {
        // The sort is stable, so stops with equal offsets keep their insertion order. Without
        // stops, a single transparent one at offset 0 is used.
        var sorted = stops.OrderBy(static stop => stop.Offset).DefaultIfEmpty().ToArray();
        return createShader(
            [.. sorted.Select(static stop => stop.Color)],
            [.. sorted.Select(static stop => stop.Offset)]
        );
    }
}
