using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// A solid color, or a linear gradient from top to bottom. With <paramref name="IsHorizontal"/>, the gradient runs from left
/// to right.
/// </summary>
public readonly record struct Fill(SKColor From, SKColor To, bool IsHorizontal = false)
{
    private const int Steps = 256;
    private static readonly Dictionary<Fill, SKImage> Strips = [];

    public static implicit operator Fill(SKColor color) => new(color, color);

    /// <summary>Makes <paramref name="paint"/> fill <paramref name="area"/> with this color or gradient.</summary>
    public void Apply(SKPaint paint, SKRect area)
    {
        if (From == To)
        {
            paint.Color = From;
            paint.Shader = null;
            return;
        }

        // Stretch a strip of the gradient that is one pixel wide. In software rendering, this takes a fifth of the time
        // of drawing the gradient itself.
        var stretch = IsHorizontal
            ? SKMatrix.CreateScaleTranslation(area.Width / Steps, 1, area.Left, 0)
            : SKMatrix.CreateScaleTranslation(1, area.Height / Steps, 0, area.Top);
        paint.Color = SKColors.Black;
        paint.Shader = GetGradientStrip()
            .ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(), stretch);
    }

    private SKImage GetGradientStrip()
    {
        if (Strips.TryGetValue(this, out var strip))
        {
            return strip;
        }

        var (width, height) = IsHorizontal ? (Steps, 1) : (1, Steps);
        using var surface = SKSurface.Create(new SKImageInfo(width, height));
        using var gradient = SKShader.CreateLinearGradient(
            default,
            new(width, height),
            [From, To],
            SKShaderTileMode.Clamp
        );
        using var paint = new SKPaint { Shader = gradient };
        surface.Canvas.DrawPaint(paint);
        return Strips[this] = surface.Snapshot();
    }
}
