namespace Lexora.Kit;

/// <summary>A ring with one segment per color, clockwise from the top.</summary>
public sealed class SegmentRing : Graphic
{
    private IReadOnlyList<SKColor> colors = [];

    public IReadOnlyList<SKColor> Colors
    {
        get => colors;
        set => Set(ref colors, value);
    }

    /// <summary>Width of the line.</summary>
    public float Width { get; init; } = 8;

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        var radius = (box.Width - Width) / 2;
        var sweep = 360f / colors.Count;
        var gap = 1.5f * Width / radius * 180 / MathF.PI;
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = Width,
            StrokeCap = SKStrokeCap.Round,
        };
        for (var i = 0; i < colors.Count; i++)
        {
            paint.Color = colors[i];
            canvas.DrawArc(
                SKRect.Inflate(box, -Width / 2, -Width / 2),
                i * sweep - 90 + gap / 2,
                sweep - gap,
                false,
                paint
            );
        }
    }
}
