namespace OrreryGames.Utils;

/// <summary>Vectors rounded and mixed, and the points that anchors stand for.</summary>
public static class VectorExtensions
{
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

    public static Vector3 Round(this Vector3 vector, int digits) =>
        new((float)Math.Round(vector.X, digits), (float)Math.Round(vector.Y, digits), (float)Math.Round(vector.Z, digits));

    /// <summary>Gives all three components one value: that at an index, or the smallest or largest.</summary>
    public static Vector3 Uniformize(this Vector3 vector, int index = -1, bool minify = true) => new(
        index != -1 ? vector[index]
        : minify ? Math.Min(vector.X, Math.Min(vector.Y, vector.Z))
        : Math.Max(vector.X, Math.Max(vector.Y, vector.Z)));

    public static void RandomizeElements(this Vector3[] vectors) => Random.Shared.Shuffle(vectors);

    /// <summary>The point of an anchor, from 0 at the left and bottom to 1 at the right and top.</summary>
    public static Vector2 AnchorPosition(this Anchor anchor) => anchor is < Anchor.TopLeft or > Anchor.BottomRight
        ? new(0.5f)
        : new((int)anchor % 3 * 0.5f, 1 - (int)anchor / 3 * 0.5f);

    /// <summary>Where a box lies as seen from another point of its parent.</summary>
    public static Vector2 AnchoredPosition(this Box box, Anchor anchor) =>
        box.Position + (box.Anchor.Min - anchor.AnchorPosition()) * box.Object.Parent!.Box.ActualSize;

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
        var way = new Vector3(MathF.Sqrt(1 - height * height) * new Vector2(cosine, sine), height) * MathF.Cbrt(Random.Shared.NextSingle());
        return vector + way * new Vector3(maximumOffset, maximumOffset, keepZ ? 1 : maximumOffset);
    }
}
