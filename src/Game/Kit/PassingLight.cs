using Lexora.Engine;
using SkiaSharp;

namespace Lexora.Kit;

/// <summary>A soft band of light that passes over its box from the bottom to the top.</summary>
public sealed class PassingLight : Graphic
{
    private float way;

    /// <summary>How far the light has come: nothing is seen at 0 and at 1.</summary>
    public float Way
    {
        get => way;
        set => Set(ref way, value);
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        if (way is <= 0 or >= 1)
        {
            return;
        }

        var half = box.Height / 5;
        var middle = box.Bottom + half - way * (box.Height + 2 * half);
        using var paint = new SKPaint { BlendMode = SKBlendMode.SoftLight };
        paint.Shader = SKShader.CreateLinearGradient(
            new(0, middle - half), new(0, middle + half), [SKColors.White.Fade(0), SKColors.White.Fade(0.9f), SKColors.White.Fade(0)], SKShaderTileMode.Clamp);
        canvas.DrawRect(box, paint);
    }
}
