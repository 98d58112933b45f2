using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>What a canvas fills or strokes with: a colour, or a gradient.</summary>
internal sealed class CanvasBrush
{
    public static readonly CanvasBrush Black = new(SKColors.Black, null);

    private readonly SKColor color;
    private readonly CanvasGradient? gradient;

    private CanvasBrush(SKColor color, CanvasGradient? gradient) => (this.color, this.gradient) = (color, gradient);

    public static CanvasBrush Of(SKColor color) => new(color, null);

    public static CanvasBrush Of(CanvasGradient gradient) => new(SKColors.Black, gradient);

    public byte Alpha => color.Alpha;

    public void Apply(SKPaint paint, float alpha)
    {
        paint.Color = color.WithAlpha((byte)MathF.Round(color.Alpha * alpha));
        paint.Shader = gradient?.Shader;
    }
}

/// <summary>A change of colours along a line, or from one circle's middle to its rim.</summary>
internal sealed class CanvasGradient(Func<SKColor[], float[], SKShader> make)
{
    private readonly List<(float Place, SKColor Colour)> stops = [];
    private SKShader? shader;

    public SKShader Shader => shader ??= Make();

    public static CanvasGradient Linear(SKPoint from, SKPoint to) =>
        new((colors, places) => SKShader.CreateLinearGradient(from, to, colors, places, SKShaderTileMode.Clamp));

    /// <summary>The inner circle counts only by its size: both have one middle.</summary>
    public static CanvasGradient Radial(SKPoint middle, float inner, float outer) =>
        new(
            (colors, places) =>
                SKShader.CreateRadialGradient(
                    middle,
                    Math.Max(outer, 0.001f),
                    colors,
                    [.. places.Select(place => (inner + place * (outer - inner)) / Math.Max(outer, 0.001f))],
                    SKShaderTileMode.Clamp
                )
        );

    public void Add(float place, SKColor color)
    {
        stops.Add((Math.Clamp(place, 0, 1), color));
        shader = null;
    }

    private SKShader Make()
    {
        var sorted = stops.OrderBy(static stop => stop.Place).DefaultIfEmpty().ToArray();
        return make([.. sorted.Select(static stop => stop.Colour)], [.. sorted.Select(static stop => stop.Place)]);
    }
}
