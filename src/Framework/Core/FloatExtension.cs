namespace Vex.Core.Extensions;

/// <summary>Rounding and clamping.</summary>
public static class FloatExtension
{
    /// <summary>
    /// Rounds down to an integer. Values outside the range of int are clamped, but positive infinity gives
    /// <see cref="int.MinValue"/>.
    /// </summary>
    public static int FloorToInt(this float value) =>
        float.IsPositiveInfinity(value) ? int.MinValue : (int)MathF.Floor(value);

    public static int FloorToInt(this double value) => ((float)value).FloorToInt();

    public static int CeilToInt(this float value) =>
        float.IsPositiveInfinity(value) ? int.MinValue : (int)MathF.Ceiling(value);

    public static int CeilToInt(this double value) => ((float)value).CeilToInt();

    /// <summary>
    /// Rounds to the nearest multiple of <paramref name="roundOffPrecision"/>. A value halfway between two multiples is
    /// rounded to the even multiple.
    /// </summary>
    public static int RoundToNearestInteger(this float value, int roundOffPrecision)
    {
        if (roundOffPrecision < 1)
        {
            Log.Error("[FloatExtension] : roundOffPrecision parameter should greater than or equal to 1");
        }

        return roundOffPrecision == 0 ? 0 : (int)Math.Round((double)(value / roundOffPrecision)) * roundOffPrecision;
    }

    /// <summary>
    /// Rounds to the nearest multiple of <paramref name="roundOffPrecision"/>, which must be at most 1. A value halfway
    /// between two multiples is rounded to the even multiple.
    /// </summary>
    public static float RoundToNearestFloat(this float value, float roundOffPrecision)
    {
        if (roundOffPrecision is not (> 0 and <= 1))
        {
            Log.Error("[FloatExtension] : roundOffPrecision parameter should be between 0f and 1f");
            return 0;
        }

        var steps = 1 / roundOffPrecision;
        return (int)Math.Round((double)(value * steps)) / steps;
    }

    /// <summary>Clamps the variable in place and returns the new value.</summary>
    public static float Clamp01(this ref float value) => value = Math.Clamp(value, 0, 1);

    public static float Frac(this float value) => value - MathF.Floor(value);
}
