namespace Lexora.Kit;

/// <summary>Alternating long and short rays around a disc in the center of the box.</summary>
public sealed class Rays : Graphic
{
    private const float Width = 14;

    /// <summary>
    /// If <see cref="Sweep"/> isn't a full circle, rays fade out within this many degrees beyond its ends.
    /// </summary>
    private const float FadeAngle = 10;

    public required float Radius { get; init; }

    public int Count { get; init; } = 20;

    /// <summary>The angle that the rays cover, in degrees. Its center is at the top.</summary>
    public float Sweep { get; init; } = 360;

    /// <summary>Rotation of the rays, clockwise in degrees.</summary>
    public float Turn
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Distance from the center to the end of the longest rays.</summary>
    public float Reach => Outer + (Width / 2);

    private float Inner => Radius + 0.12f * Radius + 16;

    private float Outer => Inner + 0.12f * Radius + 24;

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        using var paint = new SKPaint
        {
            StrokeWidth = Width,
            StrokeCap = SKStrokeCap.Round,
            IsAntialias = true,
        };
        var step = Sweep / (Sweep < 360 ? Count - 1 : Count);

        // Only rotate by up to two steps. After that, long and short rays are in the same positions again.
        var turn = Turn % (2 * step);
        var last = Sweep < 360 ? Count / 2 : (Count - 1) / 2;
        for (var ray = -Count / 2 - (Sweep < 360 ? 2 : 0); ray <= last; ray++)
        {
            var angle = ray * step + turn;
            var visible = Sweep < 360 ? Math.Clamp(1 - (Math.Abs(angle) - Sweep / 2) / FadeAngle, 0, 1) : 1;
            if (visible <= 0)
            {
                continue;
            }

            var isLong = ray % 2 == 0;
            paint.Color = Palette.Sun.Fade(visible);
            canvas.Save();
            canvas.Translate(box.MidX, box.MidY);
            canvas.RotateDegrees(angle);
            canvas.DrawLine(0, -Inner, 0, isLong ? -Outer : -(Inner + Outer) / 2, paint);
            canvas.Restore();
        }
    }

    protected override SKRect VisualBounds(SKRect box) =>
        SKRect.Create(box.MidX - Outer - Width, box.MidY - Outer - Width, 2 * (Outer + Width), 2 * (Outer + Width));
}
