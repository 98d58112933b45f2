namespace OrreryGames.Utils;

/// <summary>Vectors rounded and mixed, and the points that anchors stand for.</summary>
public static class VectorExtensions
{
    private const float Nothing = 0.00001f;

    /// <summary>A place on a rectangle.</summary>
    public enum Anchor
    {
        TopLeft,
        TopCenter,
        TopRight,
        MiddleLeft,
        MiddleCenter,
        MiddleRight,
        BottomLeft,
        BottomCenter,
        BottomRight,
    }

    public enum ElementAnchor
    {
        Top,
        Bottom,
    }

    public static Vector3 Round(this Vector3 vector, int digits) =>
        new(
            (float)Math.Round(vector.X, digits),
            (float)Math.Round(vector.Y, digits),
            (float)Math.Round(vector.Z, digits)
        );

    /// <summary>Gives all three components one value: that at an index, or the smallest or largest.</summary>
    public static Vector3 Uniformize(this Vector3 vector, int index = -1, bool minify = true) =>
        new(
            index != -1 ? vector[index]
            : minify ? Math.Min(vector.X, Math.Min(vector.Y, vector.Z))
            : Math.Max(vector.X, Math.Max(vector.Y, vector.Z))
        );

    public static void RandomizeElements(this Vector3[] vectors) => Random.Shared.Shuffle(vectors);

    /// <summary>The point of an anchor, from 0 at the left and bottom to 1 at the right and top.</summary>
    public static Vector2 AnchorPosition(this Anchor anchor) =>
        anchor is < Anchor.TopLeft or > Anchor.BottomRight
            ? new(0.5f)
            : new((int)anchor % 3 * 0.5f, 1 - (int)anchor / 3 * 0.5f);

    /// <summary>Where a box lies as seen from another point of its parent.</summary>
    public static Vector2 AnchoredPosition(this Box box, Anchor anchor) =>
        box.Position + (box.Anchor.Min - anchor.AnchorPosition()) * box.Object.Parent!.Box.ActualSize;

    /// <summary>How far a thing moves to come nearer to an eye by this much, and the scale with which it seems as large as before.</summary>
    public static (Vector3 Offset, Vector3 Scale) PerspectiveAxisTransformation(
        Vector3 camera,
        Vector3 position,
        Vector3 scale,
        float distance
    )
    {
        var way = camera - position;
        return (
            PerspectiveAxisTransformation(camera, position, distance),
            scale * (way.Length() - distance) / way.Length()
        );
    }

    public static Vector3 PerspectiveAxisTransformation(Vector3 camera, Vector3 position, float distance)
    {
        var way = camera - position;
        return way.Length() <= Nothing ? Vector3.Zero : Vector3.Normalize(way) * distance;
    }

    /// <summary>The pixel of the window on which a point of the canvas lies, seen from the top left corner or from the middle.</summary>
    public static Vector2 WorldToScreen(this Stage stage, Vector2 point, bool centered = false) =>
        (point - stage.ToCanvas(Vector2.Zero)) * stage.PixelScale - (centered ? stage.PixelSize / 2 : Vector2.Zero);

    /// <summary>The point that lies in a box as another one does in the window.</summary>
    public static Vector2 WorldToCanvas(this Stage stage, Vector2 point, Box canvas)
    {
        var part = stage.WorldToScreen(point) / stage.PixelSize;
        return canvas.ToCanvas((new Vector2(part.X, 1 - part.Y) - canvas.Pivot) * canvas.ActualSize);
    }

    /// <summary>The length of a line through these points, up to the one at an index or to the last.</summary>
    public static float Length(this IReadOnlyList<Vector3> line, int index = -1) =>
        line.Zip(line.Skip(1), Vector3.Distance).Take(index == -1 ? line.Count : index).Sum();

    /// <summary>The middle of all corners of a body.</summary>
    public static Vector3 CalculateMeshCenter(IReadOnlyCollection<Vector3>? corners) =>
        corners is { Count: > 0 } ? corners.Aggregate(Vector3.Add) / corners.Count : Vector3.Zero;

    /// <summary>The largest scale, lowered step by step, at which a square fits into a box; the first at or below the minimum if none does.</summary>
    public static float ScaleItemToFit(float minimumScale, float maximumScale, float step, Box holder, Vector2 target)
    {
        var scale = maximumScale;
        while (scale > minimumScale)
        {
            scale -= step;
            if (CheckWithinHolderBounds(scale, holder, target))
            {
                break;
            }
        }

        return scale;
    }

    /// <summary>Whether a box is large enough for a square of this side around a point.</summary>
    public static bool CheckWithinHolderBounds(float scale, Box holder, Vector2 target) =>
        holder.Size.X >= Math.Abs(target.X) + scale / 2 && holder.Size.Y >= Math.Abs(target.Y) + scale / 2;

    /// <summary>Moves a point by less than this, in any direction.</summary>
    public static Vector2 OffsetRandomly(this Vector2 vector, float maximumOffset)
    {
        var (sine, cosine) = MathF.SinCos(Random.Shared.NextSingle() * MathF.Tau);
        return vector + new Vector2(cosine, sine) * MathF.Sqrt(Random.Shared.NextSingle()) * maximumOffset;
    }

    /// <param name="keepZ">Leaves the third coordinate within 1 of where it was, whatever the offset.</param>
    /// <inheritdoc cref="OffsetRandomly(Vector2, float)"/>
    public static Vector3 OffsetRandomly(this Vector3 vector, float maximumOffset, bool keepZ = false)
    {
        // Every height of a sphere's surface is equally likely.
        var height = 2 * Random.Shared.NextSingle() - 1;
        var (sine, cosine) = MathF.SinCos(Random.Shared.NextSingle() * MathF.Tau);
        var way =
            new Vector3(MathF.Sqrt(1 - height * height) * new Vector2(cosine, sine), height)
            * MathF.Cbrt(Random.Shared.NextSingle());
        return vector + way * new Vector3(maximumOffset, maximumOffset, keepZ ? 1 : maximumOffset);
    }
}
