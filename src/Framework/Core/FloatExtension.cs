namespace Vex.Core.Extensions;

/// <summary>Numbers rounded, and kept in a range.</summary>
public static class FloatExtension
{
    /// <summary>Numbers beyond the integers give the nearest one, but infinity gives the smallest.</summary>
    public static int FloorToInt(this float value) =>
        float.IsPositiveInfinity(value) ? int.MinValue : (int)MathF.Floor(value);

    public static int FloorToInt(this double value) => ((float)value).FloorToInt();

    public static int CeilToInt(this float value) =>
        float.IsPositiveInfinity(value) ? int.MinValue : (int)MathF.Ceiling(value);

    public static int CeilToInt(this double value) => ((float)value).CeilToInt();

    /// <summary>The nearest multiple; halves go to the even one.</summary>
    public static int RoundToNearestInteger(this float value, int roundOffPrecision)
    {
        if (roundOffPrecision < 1)
        {
            Log.Error("[FloatExtension] : roundOffPrecision parameter should greater than or equal to 1");
        }

        return roundOffPrecision == 0 ? 0 : (int)Math.Round((double)(value / roundOffPrecision)) * roundOffPrecision;
    }

    /// <summary>The nearest multiple of a step of at most 1; halves go to the even one.</summary>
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

    /// <summary>Changes the variable itself too.</summary>
    public static float Clamp01(this ref float value) => value = Math.Clamp(value, 0, 1);

    public static float Frac(this float value) => value - MathF.Floor(value);
}
