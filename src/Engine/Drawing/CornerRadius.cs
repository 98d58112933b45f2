using SkiaSharp;

namespace Lexora.Engine;

/// <summary>The radii of a shape's four corners. A single number converts to four equal radii.</summary>
public readonly record struct CornerRadius(float TopLeft, float TopRight, float BottomRight, float BottomLeft)
{
    public static implicit operator CornerRadius(float radius) => new(radius, radius, radius, radius);

    /// <summary>Creates the rounded outline of <paramref name="box"/>, expanded by <paramref name="grow"/>.</summary>
    public SKRoundRect ToRoundRect(SKRect box, float grow = 0)
    {
        var limit = Math.Min(box.Width, box.Height) / 2;
        SKPoint Radius(float corner)
        {
            var radius = Math.Min(corner, limit);
            radius = radius <= 0 ? 0 : Math.Max(0, radius + grow);
            return new(radius, radius);
        }
        box.Inflate(grow, grow);
        var round = new SKRoundRect();
        round.SetRectRadii(box, [Radius(TopLeft), Radius(TopRight), Radius(BottomRight), Radius(BottomLeft)]);
        return round;
    }
}
