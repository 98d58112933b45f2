using SkiaSharp;

namespace Lexora.Engine;

/// <summary>A flat colour, or a gradient from top to bottom.</summary>
public readonly record struct Fill(SKColor Top, SKColor Bottom)
{
    private const int Steps = 256;
    private static readonly Dictionary<Fill, SKImage> Strips = [];

    public static implicit operator Fill(SKColor colour) => new(colour, colour);

    internal void Apply(SKPaint paint, float top, float bottom)
    {
        paint.Color = Top == Bottom ? Top : SKColors.Black;
        // Drawn in memory, a strip of one column that is stretched costs a fifth of a gradient.
        paint.Shader = Top == Bottom ? null : Strip().ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Nearest), new SKMatrix(1, 0, 0, 0, (bottom - top) / Steps, top, 0, 0, 1));
    }

    private SKImage Strip()
    {
        if (Strips.TryGetValue(this, out var strip))
            return strip;
        using var surface = SKSurface.Create(new SKImageInfo(1, Steps));
        using var paint = new SKPaint { Shader = SKShader.CreateLinearGradient(new(0, 0), new(0, Steps), [Top, Bottom], SKShaderTileMode.Clamp) };
        surface.Canvas.DrawPaint(paint);
        return Strips[this] = surface.Snapshot();
    }
}
