namespace Lexora.Kit;

/// <summary>A pointing hand for tutorials. The fingertip is in the center of its box.</summary>
public sealed class Hand : Graphic
{
    private const float Zoom = 1.15f;
    private const float Depth = 9;

    /// <summary>Distance from the fingertip to the end of the cuff.</summary>
    public const float Length = 300;

    private static readonly SKColor Clay = 0xFFFFFBF2;
    private static readonly SKColor Side = 0xFFC9B48E;

    /// <summary>Index finger, folded fingers and palm, with their corner radii.</summary>
    private static readonly (SKRect Box, float Corner)[] Parts =
    [
        (SKRect.Create(-20, -4, 40, 190), 20),
        (SKRect.Create(18, 88, 36, 100), 18),
        (SKRect.Create(52, 94, 35, 90), 17),
        (SKRect.Create(84, 104, 31, 76), 15),
        (SKRect.Create(-14, 126, 129, 96), 36),
    ];

    private static readonly SKRect Thumb = SKRect.Create(-18, -4, 36, 104);
    private static readonly SKRect Cuff = SKRect.Create(6, 212, 92, 54);

    /// <summary>The side from which the hand points.</summary>
    public HandSide From
    {
        get;
        set => Set(ref field, value);
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        using var paint = new SKPaint { IsAntialias = true };
        foreach (
            var (color, cuff, down) in ((SKColor, SKColor, float)[])
                [(Side, ShadePalette.Lagoon.Dark, Depth), (Clay, ShadePalette.Lagoon.Medium, 0)]
        )
        {
            canvas.Save();
            canvas.Translate(box.MidX, box.MidY + down);
            ApplyPose(canvas);
            paint.Color = color;
            foreach (var (part, corner) in Parts)
            {
                canvas.DrawRoundRect(part, corner, corner, paint);
            }

            canvas.Save();
            canvas.Translate(-38, 104);
            canvas.RotateDegrees(-38);
            canvas.DrawRoundRect(Thumb, 18, 18, paint);
            canvas.Restore();
            paint.Color = cuff;
            canvas.DrawRoundRect(Cuff, 14, 14, paint);
            canvas.Restore();
        }

        canvas.Save();
        canvas.Translate(box.MidX, box.MidY);
        ApplyPose(canvas);
        paint.Color = Side.Mix(Clay, 0.3f);
        paint.StrokeWidth = 4;
        paint.StrokeCap = SKStrokeCap.Round;
        foreach (var (x, top) in ((float, float)[])[(20, 112), (53, 116), (86, 122)])
        {
            canvas.DrawLine(x, top, x, top + 44, paint);
        }

        canvas.Restore();
    }

    protected override SKRect VisualBounds(SKRect box) => SKRect.Create(box.MidX - 360, box.MidY - 360, 720, 720);

    private void ApplyPose(SKCanvas canvas)
    {
        canvas.RotateDegrees(
            From switch
            {
                HandSide.Above => 164,
                HandSide.Right => -68,
                _ => -16,
            }
        );

        // Mirror the hand when it comes from the right, so that the folded fingers are below the index finger.
        canvas.Scale(From == HandSide.Right ? -Zoom : Zoom, Zoom);
    }
}
