namespace Vex.Core.Extensions;

/// <summary>Rounding to whole numbers.</summary>
public static class FloatExtension
{
    /// <summary>Numbers beyond the integers give the nearest one, but infinity gives the smallest.</summary>
    public static int FloorToInt(this float value) =>
        float.IsPositiveInfinity(value) ? int.MinValue : (int)MathF.Floor(value);

    public static int FloorToInt(this double value) => ((float)value).FloorToInt();
}
