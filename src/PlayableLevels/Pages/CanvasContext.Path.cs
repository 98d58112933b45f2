using SkiaSharp;

namespace PlayableLevel.Pages;

/// <content>The current path.</content>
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
        SetCurrentPoint(x, y);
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

    /// <summary>Adds a line toward the first point, and an arc that turns it toward the second point.</summary>
    public void ArcTo(float x1, float y1, float x2, float y2, float radius)
    {
        EnsureCurrentPoint(x1, y1);
        path.ArcTo(x1, y1, x2, y2, radius);

        // Calculate the end of the arc, where the next part of the path starts. It lies on the line from (x1, y1) to
        // (x2, y2).
        var corner = new SKPoint(x1, y1);
        var toNext = new SKPoint(x2, y2) - corner;
        var toLast = last - corner;
        var lengths = toNext.Length * toLast.Length;
        var cosine = lengths == 0 ? -1 : (toNext.X * toLast.X + toNext.Y * toLast.Y) / lengths;
        var angle = MathF.Acos(Math.Clamp(cosine, -1, 1));
        var distance = angle is > 0.001f and < 3.1405f ? radius / MathF.Tan(angle / 2) : 0;
        last =
            toNext.Length == 0
                ? corner
                : new(x1 + toNext.X / toNext.Length * distance, y1 + toNext.Y / toNext.Length * distance);
    }

    /// <summary>Adds an elliptical arc, connected to the current point by a line.</summary>
    public void Arc(
        float x,
        float y,
        float radiusX,
        float radiusY,
        float rotation,
        float startAngle,
        float endAngle,
        bool isCounterclockwise
    )
    {
        var sweep = GetSweep(startAngle, endAngle, isCounterclockwise);
        using var arc = new SKPathBuilder();
        var oval = new SKRect(-radiusX, -radiusY, radiusX, radiusY);
        var startDegrees = Degrees(startAngle);
        var sweepDegrees = Degrees(sweep);
        if (Math.Abs(sweepDegrees) >= 359.99f)
        {
            // Draw a full ellipse in two halves, because Skia draws nothing for an arc of 360 degrees.
            arc.ArcTo(oval, startDegrees, sweepDegrees / 2, forceMoveTo: true);
            arc.ArcTo(oval, startDegrees + sweepDegrees / 2, sweepDegrees / 2, forceMoveTo: false);
        }
        else
        {
            arc.ArcTo(oval, startDegrees, sweepDegrees, forceMoveTo: true);
        }

        using var shape = arc.Detach();
        var transform = SKMatrix.CreateRotation(rotation).PostConcat(SKMatrix.CreateTranslation(x, y));
        path.AddPath(shape, in transform, hasCurrentPoint ? SKPathAddMode.Extend : SKPathAddMode.Append);
        last = PointAt(startAngle + sweep);
        if (!hasCurrentPoint)
        {
            start = PointAt(startAngle);
        }

        hasCurrentPoint = true;

        SKPoint PointAt(float angle) => transform.MapPoint(radiusX * MathF.Cos(angle), radiusY * MathF.Sin(angle));
        static float Degrees(float angle) => angle * 180 / MathF.PI;
    }

    public void Rect(SKRect box)
    {
        path.AddRect(box, SKPathDirection.Clockwise);
        SetCurrentPoint(box.Left, box.Top);
    }

    /// <param name="corners">The four radii, clockwise from the upper left corner.</param>
    public void RoundRect(SKRect box, float[] corners)
    {
        using var shape = new SKRoundRect();
        shape.SetRectRadii(box, [.. corners.Select(static corner => new SKPoint(corner, corner))]);
        path.AddRoundRect(shape, SKPathDirection.Clockwise);
        SetCurrentPoint(box.Left, box.Top);
    }

    public void ClosePath()
    {
        if (hasCurrentPoint)
        {
            path.Close();
            last = start;
        }
    }

    /// <summary>The signed angle of an arc, at most one full turn. Positive angles are clockwise.</summary>
    private static float GetSweep(float startAngle, float endAngle, bool isCounterclockwise)
    {
        const float FullTurn = MathF.Tau;
        var sweep = endAngle - startAngle;
        if (isCounterclockwise)
        {
            return sweep <= -FullTurn ? -FullTurn
                : sweep > 0 ? sweep % FullTurn - FullTurn
                : sweep;
        }

        return sweep >= FullTurn ? FullTurn
            : sweep < 0 ? sweep % FullTurn + FullTurn
            : sweep;
    }

    private void SetCurrentPoint(float x, float y)
    {
        hasCurrentPoint = true;
        start = new(x, y);
        last = start;
    }

    private void EnsureCurrentPoint(float x, float y)
    {
        if (!hasCurrentPoint)
        {
            MoveTo(x, y);
        }
    }

    /// <summary>Changes the transform. The current path keeps its position on the canvas.</summary>
    private void ChangeTransform(Action<SKCanvas> change)
    {
        var canvas = Canvas;
        var previous = canvas.TotalMatrix;
        change(canvas);
        if (hasCurrentPoint && canvas.TotalMatrix.TryInvert(out var inverse))
        {
            var correction = previous.PostConcat(inverse);
            using var oldPath = path.Detach();
            using var newPath = new SKPath();
            oldPath.Transform(in correction, newPath);
            path.Dispose();
            path = new(newPath);
            start = correction.MapPoint(start);
            last = correction.MapPoint(last);
        }
    }
}
