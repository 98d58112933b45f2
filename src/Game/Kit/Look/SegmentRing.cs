using Lexora.Engine;
using SkiaSharp;

namespace Lexora.Kit;

/// <summary>A ring of separate strokes, clockwise from the top: one for each word to paint, or for each colour of a level.</summary>
public sealed class SegmentRing : Graphic
{
    private IReadOnlyList<SKColor> colours = [];

    public IReadOnlyList<SKColor> Colours
    {
        get => colours;
        set => Set(ref colours, value);
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        var width = 0.125f * box.Width;
        var radius = (box.Width - width) / 2;
        var sweep = 360f / colours.Count;
        var gap = 1.5f * width / radius * 180 / MathF.PI;
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = width, StrokeCap = SKStrokeCap.Round };
        for (var i = 0; i < colours.Count; i++)
        {
            paint.Color = colours[i];
            canvas.DrawArc(SKRect.Inflate(box, -width / 2, -width / 2), i * sweep - 90 + gap / 2, sweep - gap, false, paint);
        }
    }
}
