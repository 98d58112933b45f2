using SkiaSharp;

namespace Lexora.Engine;

/// <summary>A flat colour, or a gradient from top to bottom or, going across, from left to right.</summary>
public readonly record struct Fill(SKColor From, SKColor To, bool Across = false)
{
    private const int Steps = 256;
    private static readonly Dictionary<Fill, SKImage> Strips = [];

    public static implicit operator Fill(SKColor colour) => new(colour, colour);

    /// <summary>Makes <paramref name="paint"/> fill <paramref name="area"/> with this.</summary>
    public void Apply(SKPaint paint, SKRect area)
    {
        paint.Color = From == To ? From : SKColors.Black;
        // Drawn in memory, a strip one pixel wide that is stretched costs a fifth of a gradient.
        paint.Shader = From == To ? null : Strip().ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(), Across
            ? new(area.Width / Steps, 0, area.Left, 0, 1, 0, 0, 0, 1)
            : new(1, 0, 0, 0, area.Height / Steps, area.Top, 0, 0, 1));
    }

    private SKImage Strip()
    {
        if (Strips.TryGetValue(this, out var strip))
        {
            return strip;
        }

        var (width, height) = Across ? (Steps, 1) : (1, Steps);
        using var surface = SKSurface.Create(new SKImageInfo(width, height));
        using var gradient = SKShader.CreateLinearGradient(default, new(width, height), [From, To], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = gradient };
        surface.Canvas.DrawPaint(paint);
        return Strips[this] = surface.Snapshot();
    }
}
