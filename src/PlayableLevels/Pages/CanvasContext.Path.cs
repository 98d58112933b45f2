using SkiaSharp;

namespace PlayableLevel.Pages;

/// <content>The path that grows until it is filled or stroked.</content>
internal sealed partial class CanvasContext
{
    private SKPathBuilder path = new();
    private SKPoint start;
    private SKPoint last;
    private bool hasCurrentPoint;

    public SKPath Path => path.Snapshot();

    public void BeginPath()
    {
        path.Reset();
        hasCurrentPoint = false;
    }

    public void MoveTo(float x, float y)
    {
        path.MoveTo(x, y);
        (hasCurrentPoint, start, last) = (true, new(x, y), new(x, y));
    }

    public void LineTo(float x, float y)
    {
        if (!hasCurrentPoint)
        {
            MoveTo(x, y);
            return;
        }

        path.LineTo(x, y);
        last = new(x, y);
    }

    public void QuadTo(float x1, float y1, float x, float y)
    {
        EnsureCurrentPoint(x1, y1);
        path.QuadTo(x1, y1, x, y);
        last = new(x, y);
    }

    public void CubicTo(float x1, float y1, float x2, float y2, float x, float y)
    {
        EnsureCurrentPoint(x1, y1);
        path.CubicTo(x1, y1, x2, y2, x, y);
        last = new(x, y);
    }

    /// <summary>A line towards the first point that bends round it to the second.</summary>
    public void ArcTo(float x1, float y1, float x2, float y2, float radius)
    {
        EnsureCurrentPoint(x1, y1);
        path.ArcTo(x1, y1, x2, y2, radius);
        var (dx, dy) = (x2 - x1, y2 - y1);
        var (ox, oy) = (last.X - x1, last.Y - y1);
        var (length, other) = (MathF.Sqrt(dx * dx + dy * dy), MathF.Sqrt(ox * ox + oy * oy));
        var angle =
            length * other == 0 ? MathF.PI : MathF.Acos(Math.Clamp((dx * ox + dy * oy) / (length * other), -1, 1));
        var reach = angle is > 0.001f and < 3.1405f ? radius / MathF.Tan(angle / 2) : 0;
        last = length == 0 ? new(x1, y1) : new(x1 + dx / length * reach, y1 + dy / length * reach);
    }

    /// <summary>A part of an oval, joined by a line to what the path has already.</summary>
    public void Arc(float x, float y, float radiusX, float radiusY, float turn, float from, float to, bool isBackwards)
    {
        const float Round = MathF.Tau;
        var sweep = to - from;
        sweep = isBackwards
            ? sweep <= -Round
                ? -Round
                : sweep > 0
                    ? sweep % Round - Round
                    : sweep
            : sweep >= Round
                ? Round
                : sweep < 0
                    ? sweep % Round + Round
                    : sweep;
        using var arc = new SKPathBuilder();
        var oval = new SKRect(-radiusX, -radiusY, radiusX, radiusY);
        var (fromDegrees, sweepDegrees) = (Degrees(from), Degrees(sweep));
        if (Math.Abs(sweepDegrees) >= 359.99f)
        {
            // A whole round in one piece would be nothing at all.
            arc.ArcTo(oval, fromDegrees, sweepDegrees / 2, forceMoveTo: true);
            arc.ArcTo(oval, fromDegrees + sweepDegrees / 2, sweepDegrees / 2, forceMoveTo: false);
        }
        else
        {
            arc.ArcTo(oval, fromDegrees, sweepDegrees, forceMoveTo: true);
        }

        using var shape = arc.Detach();
        var place = SKMatrix.CreateRotation(turn).PostConcat(SKMatrix.CreateTranslation(x, y));
        path.AddPath(shape, in place, hasCurrentPoint ? SKPathAddMode.Extend : SKPathAddMode.Append);
        last = place.MapPoint(radiusX * MathF.Cos(from + sweep), radiusY * MathF.Sin(from + sweep));
        if (!hasCurrentPoint)
        {
            start = place.MapPoint(radiusX * MathF.Cos(from), radiusY * MathF.Sin(from));
        }

        hasCurrentPoint = true;

        static float Degrees(float angle) => angle * 180 / MathF.PI;
    }

    public void Rect(SKRect box)
    {
        path.AddRect(box, SKPathDirection.Clockwise);
        SetCurrentPoint(box);
    }

    /// <param name="corners">From the upper left one clockwise.</param>
    public void RoundRect(SKRect box, float[] corners)
    {
        using var shape = new SKRoundRect();
        shape.SetRectRadii(box, [.. corners.Select(static corner => new SKPoint(corner, corner))]);
        path.AddRoundRect(shape, SKPathDirection.Clockwise);
        SetCurrentPoint(box);
    }

    public void ClosePath()
    {
        if (hasCurrentPoint)
        {
            path.Close();
            last = start;
        }
    }

    /// <summary>What follows a closed shape begins at its corner.</summary>
    private void SetCurrentPoint(SKRect box) =>
        (hasCurrentPoint, start, last) = (true, new(box.Left, box.Top), new(box.Left, box.Top));

    private void EnsureCurrentPoint(float x, float y)
    {
        if (!hasCurrentPoint)
        {
            MoveTo(x, y);
        }
    }

    /// <summary>Changes the transform. What the path has already stays where it is on the picture.</summary>
    private void Move(Action<SKCanvas> change)
    {
        var canvas = Canvas;
        var previous = canvas.TotalMatrix;
        change(canvas);
        if (hasCurrentPoint && canvas.TotalMatrix.TryInvert(out var back))
        {
            var moved = previous.PostConcat(back);
            using var shape = path.Detach();
            using var placed = new SKPath();
            shape.Transform(in moved, placed);
            path.Dispose();
            path = new(placed);
            (start, last) = (moved.MapPoint(start), moved.MapPoint(last));
        }
    }
}
