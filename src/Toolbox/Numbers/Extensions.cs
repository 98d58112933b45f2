namespace Vex.Core.Extensions;

/// <summary>Replaces single channels of colors.</summary>
public static class ColorExtension
{
    public static SKColorF SetColorR(this SKColorF color, float red) => color.WithRed(red);

    public static SKColorF SetColorG(this SKColorF color, float green) => color.WithGreen(green);

    public static SKColorF SetColorB(this SKColorF color, float blue) => color.WithBlue(blue);

    public static SKColorF SetColorAlpha(this SKColorF color, float alpha) => color.WithAlpha(alpha);
}

public static class IntExtension
{
    /// <summary>Combines several IDs to one key, independently of their order.</summary>
    public static int GenerateStableKey(params int[]? ids) =>
        ids is { Length: > 0 }
            ? ids.Order().Aggregate(17, static (key, id) => unchecked(key * 31 + id))
            : throw new ArgumentException("At least one ID is required.", nameof(ids));
}

/// <summary>Clamps and snaps points.</summary>
public static class Vector2Extension
{
    /// <summary>Clamps a point to a rectangle. The two corners can be given in any order.</summary>
    public static Vector2 Clamp(this Vector2 pos, Vector2 minPos, Vector2 maxPos) =>
        Vector2.Clamp(pos, Vector2.Min(minPos, maxPos), Vector2.Max(minPos, maxPos));

    /// <summary>Returns the nearest point whose coordinates are multiples of the given value.</summary>
    public static Vector2 GetSnappedPosToNearestFloat(this Vector2 pos, float roundOffPrecision)
    {
        if (roundOffPrecision is not (> 0 and <= 1))
        {
            Log.Error("[Vector2Extension] : roundOffPrecision parameter should be between 0f and 1f");
            return default;
        }

        return new(pos.X.RoundToNearestFloat(roundOffPrecision), pos.Y.RoundToNearestFloat(roundOffPrecision));
    }
}

/// <summary>Conversions between coordinate systems.</summary>
public static class Vector3Extension
{
    public static Vector3 SwapYZ(this Vector3 vector) => new(vector.X, vector.Z, -vector.Y);
}
