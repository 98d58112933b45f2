namespace OrreryGames.Utils;

/// <summary>Boxes by their edges and their middle.</summary>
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

    /// <summary>Moves one edge to this distance inside its anchor; the others stay.</summary>
    public static void SetLeft(this Box box, float left) => SetCorners(box, Inner(box) with { X = left }, Outer(box));

    public static void SetRight(this Box box, float right) =>
        SetCorners(box, Inner(box), Outer(box) with { X = -right });

    public static void SetTop(this Box box, float top) => SetCorners(box, Inner(box), Outer(box) with { Y = -top });

    public static void SetBottom(this Box box, float bottom) =>
        SetCorners(box, Inner(box) with { Y = bottom }, Outer(box));

    /// <summary>The middle of the box, seen from its anchor.</summary>
    public static Vector2 CenteredAnchoredPosition(this Box box) =>
        box.Position - (box.Pivot - new Vector2(0.5f)) * box.ActualSize;

    /// <summary>The middle of the box on the canvas.</summary>
    public static Vector2 CenteredWorldPosition(this Box box) => box.CanvasCenter;

    /// <summary>How many pixels of the window a height on the canvas takes.</summary>
    public static float GetPixelUnits(float baseHeight, Stage canvas) => canvas.PixelScale * baseHeight;

    /// <summary>The lower left corner, seen from its anchor.</summary>
    private static Vector2 Inner(Box box) => box.Position - box.Pivot * box.Size;

    /// <summary>The upper right corner, seen from its anchor.</summary>
    private static Vector2 Outer(Box box) => Inner(box) + box.Size;

    private static void SetCorners(Box box, Vector2 inner, Vector2 outer) =>
        (box.Size, box.Position) = (outer - inner, inner + box.Pivot * (outer - inner));
}
