namespace Lexora.ArtMaker;

/// <summary>Draws flat shapes on a sprite's canvas.</summary>
internal sealed class Brush(SKCanvas canvas)
{
    public SKCanvas Canvas { get; } = canvas;

    public void Oval(float x, float y, float rx, float ry, SKColor color)
    {
        using var paint = new SKPaint { Color = color, IsAntialias = true };
        Canvas.DrawOval(x, y, rx, ry, paint);
    }

    public void Disc(float x, float y, float radius, SKColor color) => Oval(x, y, radius, radius, color);

    public void Bar(float left, float top, float width, float height, SKColor color, float corner = 0)
    {
        using var paint = new SKPaint { Color = color, IsAntialias = true };
        Canvas.DrawRoundRect(left, top, width, height, corner, corner, paint);
    }

    public void Path(string path, SKColor color, float line = 0)
    {
        using var shape = SKPath.ParseSvgPathData(path);
        using var paint = new SKPaint
        {
            Color = color,
            IsAntialias = true,
            StrokeWidth = line,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
            Style = line > 0 ? SKPaintStyle.Stroke : SKPaintStyle.Fill,
        };
        Canvas.DrawPath(shape, paint);
    }

    public void Picture(string name, float x, float y, float size, SKColor tint = default) =>
        Pictures.Draw(Canvas, name, SKRect.Create(x - size / 2, y - size / 2, size, size), tint);

    /// <summary>
    /// Calls <paramref name="draw"/> with the origin moved to a point, scaled, and rotated by an angle in degrees.
    /// </summary>
    public void At(float x, float y, float scale, Action draw, float turn = 0, bool isMirrored = false)
    {
        Canvas.Save();
        Canvas.Translate(x, y);
        Canvas.RotateDegrees(turn);
        Canvas.Scale(isMirrored ? -scale : scale, scale);
        draw();
        Canvas.Restore();
    }

    /// <summary>
    /// Calls <paramref name="draw"/> for random points of an area, each with a random number from 0 to 1. The same seed
    /// always gives the same points and numbers.
    /// </summary>
    public void Scatter(int seed, int count, SKRect area, Action<float, float, float> draw)
    {
        var random = new Random(seed);
        for (var thing = 0; thing < count; thing++)
        {
            draw(
                area.Left + area.Width * random.NextSingle(),
                area.Top + area.Height * random.NextSingle(),
                random.NextSingle()
            );
        }
    }
}
