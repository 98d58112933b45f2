namespace Lexora.SoundMaker;

/// <summary>A filter of the second order.</summary>
public sealed class Filter
{
    private double b0 = 1,
        b1,
        b2,
        a1,
        a2,
        state1,
        state2;

    public Filter Band(double hertz, double focus) => Set(hertz, focus, (_, alpha) => (alpha, 0, -alpha));

    public Filter Low(double hertz, double focus = 0.707) =>
        Set(hertz, focus, (cos, _) => ((1 - cos) / 2, 1 - cos, (1 - cos) / 2));

    public Filter High(double hertz, double focus = 0.707) =>
        Set(hertz, focus, (cos, _) => ((1 + cos) / 2, -1 - cos, (1 + cos) / 2));

    /// <summary>Lifts what is above <paramref name="hertz"/> by so many decibels.</summary>
    public Filter Shelf(double hertz, double decibels, double focus = 0.707)
    {
        var top = Math.Pow(10, decibels / 20);
        var middle = Math.Pow(10, decibels / 40);
        return Set(hertz, focus, (cos, alpha) =>
        {
            var high = top * (1 + cos) / 2;
            var low = (1 - cos) / 2;
            return (high + low + middle * alpha, 2 * (low - high), high + low - middle * alpha);
        });
    }

    public double Pass(double value)
    {
        var result = b0 * value + state1;
        state1 = b1 * value - a1 * result + state2;
        state2 = b2 * value - a2 * result;
        return result;
    }

    private Filter Set(double hertz, double focus, Func<double, double, (double, double, double)> numerator)
    {
        var (sin, cos) = Math.SinCos(Math.Tau * hertz / Stereo.Rate);
        var alpha = sin / (2 * focus);
        (b0, b1, b2) = numerator(cos, alpha);
        var a0 = 1 + alpha;
        b0 = b0 / a0;
        b1 = b1 / a0;
        b2 = b2 / a0;
        a1 = -2 * cos / a0;
        a2 = (1 - alpha) / a0;
        return this;
    }
}
