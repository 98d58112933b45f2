namespace Lexora.Kit;

/// <summary>The golden seam between two glued tiles.</summary>
public sealed class GlueSeam : Graphic
{
    private static readonly SKColor[] Gold = [0xFFD4942F, 0xFFFFE7AE, Palette.Gold, 0xFFD4942F];

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        SKPoint end = box.Width < box.Height ? new(box.Right, box.Top) : new(box.Left, box.Bottom);
        using var shader = SKShader.CreateLinearGradient(
            box.Location,
            end,
            Gold,
            [0, 0.35f, 0.6f, 1],
            SKShaderTileMode.Clamp
        );
        using var paint = new SKPaint { IsAntialias = true, Shader = shader };
        canvas.DrawRoundRect(box, 5, 5, paint);
    }
}
