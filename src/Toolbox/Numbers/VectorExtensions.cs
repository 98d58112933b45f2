namespace OrreryGames.Utils;

/// <summary>Vector calculations, and conversions between coordinate systems.</summary>
public static class VectorExtensions
{
    private const float MinLength = 0.00001f;

    /// <summary>A point of a rectangle.</summary>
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

    /// <summary>
    /// Returns a vector whose components all have the same value: that of the component with the given index, or the
    /// smallest or largest one if the index is -1.
    /// </summary>
    public static Vector3 Uniformize(this Vector3 vector, int index = -1, bool minify = true) =>
        new(
            index != -1 ? vector[index]
            : minify ? Math.Min(vector.X, Math.Min(vector.Y, vector.Z))
            : Math.Max(vector.X, Math.Max(vector.Y, vector.Z))
        );

    public static void RandomizeElements(this Vector3[] vectors) => Random.Shared.Shuffle(vectors);

    /// <summary>
    /// The anchor's position in a rectangle, from (0, 0) at the lower left to (1, 1) at the upper right.
    /// </summary>
    public static Vector2 AnchorPosition(this Anchor anchor) =>
        anchor is < Anchor.TopLeft or > Anchor.BottomRight
            ? new(0.5f)
            : new((int)anchor % 3 * 0.5f, 1 - (int)anchor / 3 * 0.5f);

    /// <summary>The box's position relative to another anchor of its parent.</summary>
    public static Vector2 AnchoredPosition(this Box box, Anchor anchor) =>
        box.Position + (box.Anchor.Min - anchor.AnchorPosition()) * box.Object.Parent!.Box.ActualSize;

    /// <summary>
    /// Returns the offset that moves an object closer to the camera by the given distance, and the scale with which its
    /// apparent size doesn't change.
    /// </summary>
    public static (Vector3 Offset, Vector3 Scale) PerspectiveAxisTransformation(
        Vector3 camera,
        Vector3 position,
        Vector3 scale,
        float distance
    )
    {
        var direction = camera - position;
        return (
            PerspectiveAxisTransformation(camera, position, distance),
            scale * (direction.Length() - distance) / direction.Length()
        );
    }

    public static Vector3 PerspectiveAxisTransformation(Vector3 camera, Vector3 position, float distance)
    {
        var direction = camera - position;
        return direction.Length() <= MinLength ? Vector3.Zero : Vector3.Normalize(direction) * distance;
    }

    /// <summary>
    /// Converts a canvas position to pixels, measured from the window's top left corner or from its center.
    /// </summary>
    public static Vector2 WorldToScreen(this Stage stage, Vector2 point, bool centered = false) =>
        (point - stage.ToCanvas(Vector2.Zero)) * stage.PixelScale - (centered ? stage.PixelSize / 2 : Vector2.Zero);

    /// <summary>
    /// Maps a point of the window to the point with the same relative position in a box. The center of the window, for
    /// example, becomes the center of the box. Both are canvas positions.
    /// </summary>
    public static Vector2 WorldToCanvas(this Stage stage, Vector2 point, Box canvas)
    {
        var relativePosition = stage.WorldToScreen(point) / stage.PixelSize;
        return canvas.ToCanvas(
            (new Vector2(relativePosition.X, 1 - relativePosition.Y) - canvas.Pivot) * canvas.ActualSize
        );
    }

    /// <summary>The length of a polyline, up to the point with the given index or to its end.</summary>
    public static float Length(this IReadOnlyList<Vector3> line, int index = -1) =>
        line.Zip(line.Skip(1), Vector3.Distance).Take(index == -1 ? line.Count : index).Sum();

    /// <summary>The average of all vertices; zero if there are none.</summary>
    public static Vector3 CalculateMeshCenter(IReadOnlyCollection<Vector3>? corners) =>
        corners is { Count: > 0 } ? corners.Aggregate(Vector3.Add) / corners.Count : Vector3.Zero;

    /// <summary>
    /// Returns a side length for a square around the target that passes <see cref="CheckWithinHolderBounds"/>. Tries
    /// smaller and smaller values, from one step below the maximum. If none passes, returns the first value at or below
    /// the minimum.
    /// </summary>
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

    /// <summary>
    /// Whether the target's distance from zero plus half of the side length is at most the size of the box, on both
    /// axes.
    /// </summary>
    public static bool CheckWithinHolderBounds(float scale, Box holder, Vector2 target) =>
        holder.Size.X >= Math.Abs(target.X) + scale / 2 && holder.Size.Y >= Math.Abs(target.Y) + scale / 2;

    /// <summary>Moves a point in a random direction by up to the given distance.</summary>
    public static Vector2 OffsetRandomly(this Vector2 vector, float maximumOffset)
    {
        var (sine, cosine) = MathF.SinCos(Random.Shared.NextSingle() * MathF.Tau);
        return vector + new Vector2(cosine, sine) * MathF.Sqrt(Random.Shared.NextSingle()) * maximumOffset;
    }

    /// <param name="keepZ">Whether the z coordinate changes by at most 1, whatever the maximum offset is.</param>
    /// <inheritdoc cref="OffsetRandomly(Vector2, float)"/>
    public static Vector3 OffsetRandomly(this Vector3 vector, float maximumOffset, bool keepZ = false)
    {
        // Uniformly distributed heights result in uniformly distributed points on a sphere.
        var height = 2 * Random.Shared.NextSingle() - 1;
        var (sine, cosine) = MathF.SinCos(Random.Shared.NextSingle() * MathF.Tau);
        var direction =
            new Vector3(MathF.Sqrt(1 - height * height) * new Vector2(cosine, sine), height)
            * MathF.Cbrt(Random.Shared.NextSingle());
        return vector + direction * new Vector3(maximumOffset, maximumOffset, keepZ ? 1 : maximumOffset);
    }
}
