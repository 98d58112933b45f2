namespace Lexora.Popups;

/// <summary>The emblem of moves that have run out: a ring that is all but empty.</summary>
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
