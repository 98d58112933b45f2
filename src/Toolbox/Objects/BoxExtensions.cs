namespace OrreryGames.Utils;

/// <summary>Sets the size and edges of boxes.</summary>
public static class BoxExtensions
{
    public static Box SetHeight(this Box box, float height)
    {
        box.Size = new(box.Size.X, height);
        return box;
    }

    public static Box SetWidth(this Box box, float width)
    {
        box.Size = new(width, box.Size.Y);
        return box;
    }

    /// <summary>Sets the distance of an edge from the anchor, towards the inside. The other edges don't move.</summary>
    public static void SetLeft(this Box box, float left) =>
        SetCorners(box, GetLowerLeft(box) with { X = left }, GetUpperRight(box));

    public static void SetRight(this Box box, float right) =>
        SetCorners(box, GetLowerLeft(box), GetUpperRight(box) with { X = -right });

    public static void SetTop(this Box box, float top) =>
        SetCorners(box, GetLowerLeft(box), GetUpperRight(box) with { Y = -top });

    public static void SetBottom(this Box box, float bottom) =>
        SetCorners(box, GetLowerLeft(box) with { Y = bottom }, GetUpperRight(box));

    /// <summary>Center of the box, relative to its anchor.</summary>
    public static Vector2 CenteredAnchoredPosition(this Box box) =>
        box.Position - (box.Pivot - new Vector2(0.5f)) * box.ActualSize;

    /// <summary>Center of the box in canvas units.</summary>
    public static Vector2 CenteredWorldPosition(this Box box) => box.CanvasCenter;

    /// <summary>Converts a height from canvas units to pixels.</summary>
    public static float GetPixelUnits(float baseHeight, Stage canvas) => canvas.PixelScale * baseHeight;

    /// <summary>The lower left corner, relative to the anchor.</summary>
    private static Vector2 GetLowerLeft(Box box) => box.Position - box.Pivot * box.Size;

    /// <summary>The upper right corner, relative to the anchor.</summary>
    private static Vector2 GetUpperRight(Box box) => GetLowerLeft(box) + box.Size;

    private static void SetCorners(Box box, Vector2 lowerLeft, Vector2 upperRight)
    {
        box.Size = upperRight - lowerLeft;
        box.Position = lowerLeft + box.Pivot * box.Size;
    }
}
