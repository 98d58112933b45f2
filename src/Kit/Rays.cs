namespace Lexora.Kit;

/// <summary>Long and short rays around a disc in the middle of the box.</summary>
public sealed class Rays : Graphic
{
    private const float Width = 14;

    public required float Radius { get; init; }

    public int Count { get; init; } = 20;

    /// <summary>The part of the circle with rays, in degrees; its middle is at the top.</summary>
    public float Sweep { get; init; } = 360;

    /// <summary>From the middle to the end of the longest.</summary>
    public float Reach => Outer + (Width / 2);

    private float Inner => Radius + 0.12f * Radius + 16;

    private float Outer => Inner + 0.12f * Radius + 24;

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        using var paint = new SKPaint
        {
            Color = Palette.Sun,
            StrokeWidth = Width,
            StrokeCap = SKStrokeCap.Round,
            IsAntialias = true,
        };
        var step = Sweep / (Sweep < 360 ? Count - 1 : Count);
        for (var ray = 0; ray < Count; ray++)
        {
            var isLong = (ray - Count / 2) % 2 == 0;
            canvas.Save();
            canvas.Translate(box.MidX, box.MidY);
            canvas.RotateDegrees((ray - Count / 2) * step);
            canvas.DrawLine(0, -Inner, 0, isLong ? -Outer : -(Inner + Outer) / 2, paint);
            canvas.Restore();
        }
    }

    protected override SKRect VisualBounds(SKRect box) =>
        SKRect.Create(box.MidX - Outer - Width, box.MidY - Outer - Width, 2 * (Outer + Width), 2 * (Outer + Width));
}
