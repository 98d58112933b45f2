namespace Lexora.Engine;

/// <summary>An easing function from 0 (start) to 1 (end).</summary>
public sealed class Ease
{
    public static readonly Ease Linear = new(static t => t);
    public static readonly Ease In = new(static t => t * t * t);
    public static readonly Ease Out = new(static t => 1 - Cube(1 - t));
    public static readonly Ease InOut = new(static t => t < 0.5f ? 4 * t * t * t : 1 - 4 * Cube(1 - t));

    /// <summary>Overshoots the end by about 6 %.</summary>
    public static readonly Ease OutBack = new(static t => 1 + 2.25f * Cube(t - 1) + 1.25f * (t - 1) * (t - 1));

    /// <summary>Accelerates like a falling object, and bounces once.</summary>
    public static readonly Ease Fall = new(static t =>
        t < Landing ? t * t / (Landing * Landing) : 1 - 0.4f * (t - Landing) * (1 - t) / (1 - Landing)
    );

    private const float Landing = 0.6f;

    private static readonly Dictionary<string, Ease> Names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["linear"] = Linear,
        ["in"] = In,
        ["out"] = Out,
        ["inOut"] = InOut,
        ["outBack"] = OutBack,
        ["fall"] = Fall,
    };

    private readonly Func<float, float> curve;

    private Ease(Func<float, float> curve) => this.curve = curve;

    public float this[float t] => curve(t);

    /// <summary>Returns the easing with this name in settings files; linear if the name is unknown.</summary>
    public static Ease FromName(string name) => Names.GetValueOrDefault(name, Linear);

    /// <summary>Creates a cubic Hermite curve through the given points.</summary>
    public static Ease FromPoints(IReadOnlyList<CurvePoint> points)
    {
        if (points.Count == 0)
        {
            return Linear;
        }

        return new(t => At(points, t));
    }

    private static float Cube(float value) => value * value * value;

    private static float At(IReadOnlyList<CurvePoint> points, float t)
    {
        if (t <= points[0].Time)
        {
            return points[0].Value;
        }

        for (var i = 1; i < points.Count; i++)
        {
            var from = points[i - 1];
            var to = points[i];
            if (t > to.Time)
            {
                continue;
            }

            var length = to.Time - from.Time;
            var x = (t - from.Time) / length;
            var x2 = x * x;
            var x3 = x * x * x;
            return (2 * x3 - 3 * x2 + 1) * from.Value
                + (x3 - 2 * x2 + x) * length * from.SlopeAfter
                + (-2 * x3 + 3 * x2) * to.Value
                + (x3 - x2) * length * to.SlopeBefore;
        }

        return points[^1].Value;
    }
}

/// <summary>A control point of an easing curve.</summary>
public readonly record struct CurvePoint(float Time, float Value, float SlopeBefore = 0, float SlopeAfter = 0);
