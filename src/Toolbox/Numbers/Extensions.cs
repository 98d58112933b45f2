namespace Vex.Core.Extensions;

/// <summary>Colours with another channel.</summary>
public static class ColorExtension
{
    public static SKColorF SetColorR(this SKColorF color, float red) => color.WithRed(red);

    public static SKColorF SetColorG(this SKColorF color, float green) => color.WithGreen(green);

    public static SKColorF SetColorB(this SKColorF color, float blue) => color.WithBlue(blue);

    public static SKColorF SetColorAlpha(this SKColorF color, float alpha) => color.WithAlpha(alpha);
}

/// <summary>Numbers that stand for others.</summary>
public static class IntExtension
{
    /// <summary>One key for some identifiers, in whatever order they come.</summary>
    public static int GenerateStableKey(params int[]? ids) =>
        ids is { Length: > 0 }
            ? ids.Order().Aggregate(17, static (key, id) => unchecked(key * 31 + id))
            : throw new ArgumentException("At least one ID is required.", nameof(ids));
}

/// <summary>Points kept in a range or on a grid.</summary>
public static class Vector2Extension
{
    /// <summary>The bounds may come in either order.</summary>
    public static Vector2 Clamp(this Vector2 pos, Vector2 minPos, Vector2 maxPos) =>
        Vector2.Clamp(pos, Vector2.Min(minPos, maxPos), Vector2.Max(minPos, maxPos));

    /// <summary>The nearest point whose coordinates are multiples of this.</summary>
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

/// <summary>Points seen from another side.</summary>
public static class Vector3Extension
{
    public static Vector3 SwapYZ(this Vector3 vector) => new(vector.X, vector.Z, -vector.Y);
}
