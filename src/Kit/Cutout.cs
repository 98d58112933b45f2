namespace Lexora.Kit;

/// <summary>An area of the canvas that stays bright while the rest of the screen is darkened.</summary>
/// <param name="Corner">Corner radius on the canvas.</param>
/// <param name="Badge">Area of the badge on the object's edge, or empty.</param>
public readonly record struct Cutout(SKRect Area, float Corner, SKRect Badge = default)
{
    /// <summary>The area including its badge.</summary>
    public SKRect Bounds => Badge.IsEmpty ? Area : SKRect.Union(Area, Badge);

    /// <summary>Extends the area to another one of the same shape, for example from the first to the last tile of a row.</summary>
    public Cutout ExtendedTo(Cutout other) => this with { Area = SKRect.Union(Area, other.Area) };

    /// <summary>Returns the outline of an object and its badge.</summary>
    /// <param name="badge">The badge. By default, the first <see cref="Pill"/> on the object.</param>
    public static Cutout Of(SceneObject target, SceneObject? badge = null)
    {
        var area = target.Box.CanvasRect;
        var corner = target.Find<Shape>()?.Body.CornerRadius.TopLeft ?? 0;
        badge ??= target.Find<Pill>()?.Object;
        return new(
            area,
            Math.Min(corner * area.Width / target.Box.Width, Math.Min(area.Width, area.Height) / 2),
            badge == null ? SKRect.Empty : GetBadgeArea(badge)
        );
    }

    /// <summary>Returns the area of a badge including its border, which extends beyond its box.</summary>
    private static SKRect GetBadgeArea(SceneObject badge)
    {
        var area = badge.Box.CanvasRect;
        var border = -badge.Get<Shape>()!.Body.Border.Inset * area.Height / badge.Box.Height;
        return SKRect.Inflate(area, border, border);
    }
}
