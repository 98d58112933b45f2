/*
 * Pairs a colour with an optional gradient and puts them on an SKPaint through Apply. A gradient
 * collects its stops through Add and builds its shader only when one is read; another Add drops
 * that shader, so the next Apply picks up the new stop.
 */
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>What a canvas fills or strokes with: a colour, or a gradient.</summary>
internal sealed class CanvasInk
{
    public static readonly CanvasInk Black = new(SKColors.Black, null);

    private readonly SKColor colour;
    private readonly CanvasGradient? gradient;

    private CanvasInk(SKColor colour, CanvasGradient? gradient) => (this.colour, this.gradient) = (colour, gradient);

    public static CanvasInk Of(SKColor colour) => new(colour, null);

    /// <summary>
    /// Opaque black makes Alpha 255, so the paint's alpha, which also fades the shader, comes from
    /// the argument of Apply alone.
    /// </summary>
    public static CanvasInk Of(CanvasGradient gradient) => new(SKColors.Black, gradient);

    public byte Alpha => colour.Alpha;

    public void Apply(SKPaint paint, float alpha)
    {
        paint.Color = colour.WithAlpha((byte)MathF.Round(colour.Alpha * alpha));
        // Assigning null for a plain colour also removes the gradient of an earlier ink.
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
        new((colours, places) => SKShader.CreateLinearGradient(from, to, colours, places, SKShaderTileMode.Clamp));

    /// <summary>The inner circle counts only by its size: both have one middle.</summary>
    public static CanvasGradient Radial(SKPoint middle, float inner, float outer) =>
        new(
            (colours, places) =>
                SKShader.CreateRadialGradient(
                    middle,
                    Math.Max(outer, 0.001f),
                    colours,
                    [.. places.Select(place => (inner + place * (outer - inner)) / Math.Max(outer, 0.001f))],
                    SKShaderTileMode.Clamp
                )
        );

    public void Add(float place, SKColor colour)
    {
        stops.Add((Math.Clamp(place, 0, 1), colour));
        shader = null;
    }

    private SKShader Make()
    {
        // The sort is stable, so stops at the same place keep the order in which they were added.
        // Without stops, a single transparent one at 0 stands in.
        var sorted = stops.OrderBy(static stop => stop.Place).DefaultIfEmpty().ToArray();
        return make([.. sorted.Select(static stop => stop.Colour)], [.. sorted.Select(static stop => stop.Place)]);
    }
}
