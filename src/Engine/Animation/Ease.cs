namespace Lexora.Engine;

/// <summary>How a value goes from its start (0) to its end (1).</summary>
public sealed class Ease
{
    public static readonly Ease Linear = new(static t => t);
    public static readonly Ease In = new(static t => t * t * t);
    public static readonly Ease Out = new(static t => 1 - Cube(1 - t));
    public static readonly Ease InOut = new(static t => t < 0.5f ? 4 * t * t * t : 1 - 4 * Cube(1 - t));

    /// <summary>Lands with an overshoot of 5 %.</summary>
    public static readonly Ease OutBack = new(static t => 1 + 2.25f * Cube(t - 1) + 1.25f * (t - 1) * (t - 1));

    /// <summary>Falls ever faster, and springs up once from where it lands.</summary>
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

    /// <summary>An easing by the name that settings files use; linear when the name is unknown.</summary>
    public static Ease FromName(string name) => Names.GetValueOrDefault(name, Linear);

    /// <summary>An easing drawn through points, with a slope before and after each.</summary>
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
            var (from, to) = (points[i - 1], points[i]);
            if (t > to.Time)
            {
                continue;
            }

            var length = to.Time - from.Time;
            var x = (t - from.Time) / length;
            var (x2, x3) = (x * x, x * x * x);
            return (2 * x3 - 3 * x2 + 1) * from.Value
                + (x3 - 2 * x2 + x) * length * from.SlopeAfter
                + (-2 * x3 + 3 * x2) * to.Value
                + (x3 - x2) * length * to.SlopeBefore;
        }

        return points[^1].Value;
    }
}

/// <summary>A point of a curve from data.</summary>
public readonly record struct CurvePoint(float Time, float Value, float SlopeBefore = 0, float SlopeAfter = 0);
