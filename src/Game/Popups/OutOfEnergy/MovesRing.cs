namespace Lexora.Popups;

/// <summary>An almost empty ring as the emblem for "out of moves".</summary>
public sealed class MovesRing : Graphic
{
    private const float Width = 22;

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        var ring = SKRect.Inflate(box, -Width / 2, -Width / 2);
        using var paint = new SKPaint
        {
            Style = SKPaintStyle.Stroke,
            StrokeWidth = Width,
            StrokeCap = SKStrokeCap.Round,
            IsAntialias = true,
        };
        paint.Color = Palette.ClaySide.Mix(SKColors.White, 0.35f);
        canvas.DrawOval(ring, paint);
        paint.Color = Palette.Ember;
        canvas.DrawArc(ring, -90, 26, useCenter: false, paint);
    }
}
