/*
 * Draws a countdown as a number, rounded up to whole seconds, over a disc, with an arc that
 * shrinks as SecondsLeft falls towards zero.
 */
namespace Lexora.Services;

/// <summary>A countdown, shown as a number inside a shrinking ring.</summary>
public sealed class CountdownRing : Graphic
{
    private static readonly TextStyle Digits = TextStyles.Badge with { Size = 44 };

    private float secondsLeft;

    public float Seconds { get; set; } = 1;

    public float SecondsLeft
    {
        get => secondsLeft;
        set => Set(ref secondsLeft, value);
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        Bodies.Flat(Palette.Ink.Fade(0.8f)).Draw(canvas, box);
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = 8,
            StrokeCap = SKStrokeCap.Round,
        };
        var ring = SKRect.Inflate(box, -14, -14);
        paint.Color = SKColors.White.Fade(0.25f);
        canvas.DrawOval(ring, paint);
        paint.Color = Palette.Sun;
        // The arc starts at the top and sweeps counterclockwise in proportion to the time left:
        // 2.5 of 10 seconds give -90 degrees. Seconds is the divisor, so keep it above zero.
        canvas.DrawArc(ring, -90, -360 * SecondsLeft / Seconds, false, paint);
        TextLayout.GetOrCreate($"{MathF.Ceiling(SecondsLeft)}", Digits, box.Size).Draw(canvas, box.Left, box.Top);
    }
}
