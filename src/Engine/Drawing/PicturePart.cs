using SkiaSharp;

namespace Lexora.Engine;

/// <summary>One path of a vector picture, in a box of 100 × 100 around the origin.</summary>
public sealed record PicturePart(string Path)
{
    private SKPath? shape;

    /// <summary>Width of a line with round ends along the path. If 0, the path is filled.</summary>
    public float LineWidth { get; init; }

    /// <summary>Width of a line around a filled path, which rounds its corners.</summary>
    public float RoundingWidth { get; init; }

    /// <summary>Color or gradient of this part. If null, the tint passed to the picture is used.</summary>
    public Fill? Fill { get; init; }
    public float Opacity { get; init; } = 1;
    public float Blur { get; init; }

    /// <summary>Scales the part, including its lines.</summary>
    public float Scale { get; init; } = 1;

    private SKPath Shape => shape ??= SKPath.ParseSvgPathData(Path);

    internal SKRect Bounds
    {
        get
        {
            var reach = (LineWidth + RoundingWidth) / 2 + 3 * Blur;
            return SKMatrix.CreateScale(Scale, Scale).MapRect(SKRect.Inflate(Shape.Bounds, reach, reach));
        }
    }

    internal void Draw(SKCanvas canvas, SKColor tint)
    {
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style =
                LineWidth > 0 ? SKPaintStyle.Stroke
                : RoundingWidth > 0 ? SKPaintStyle.StrokeAndFill
                : SKPaintStyle.Fill,
            StrokeWidth = LineWidth + RoundingWidth,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
            MaskFilter = Blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Blur) : null,
        };
        (Fill ?? tint).Apply(paint, Shape.Bounds);
        paint.Color = paint.Color.WithAlpha((byte)(paint.Color.Alpha * Opacity));
        canvas.Save();
        canvas.Scale(Scale);
        canvas.DrawPath(Shape, paint);
        canvas.Restore();
    }
}
