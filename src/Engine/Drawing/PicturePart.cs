using SkiaSharp;

namespace Lexora.Engine;

/// <summary>One path of a picture, in a box of 100 around 0,0.</summary>
public sealed record PicturePart(string Path)
{
    private SKPath? shape;

    /// <summary>The width of a round line along the path; without one the path is filled.</summary>
    public float Line { get; init; }

    /// <summary>A line around a filled path, which rounds its corners.</summary>
    public float RoundingWidth { get; init; }

    /// <summary>Without a fill the part has the colour that the picture is asked for.</summary>
    public Fill? Fill { get; init; }
    public float Opacity { get; init; } = 1;
    public float Blur { get; init; }

    /// <summary>Makes the part smaller with all its lines.</summary>
    public float Scale { get; init; } = 1;

    private SKPath Shape => shape ??= SKPath.ParseSvgPathData(Path);

    internal SKRect Bounds
    {
        get
        {
            var reach = (Line + RoundingWidth) / 2 + 3 * Blur;
            return SKMatrix.CreateScale(Scale, Scale).MapRect(SKRect.Inflate(Shape.Bounds, reach, reach));
        }
    }

    internal void Draw(SKCanvas canvas, SKColor tint)
    {
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style =
                Line > 0 ? SKPaintStyle.Stroke
                : RoundingWidth > 0 ? SKPaintStyle.StrokeAndFill
                : SKPaintStyle.Fill,
            StrokeWidth = Line + RoundingWidth,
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
