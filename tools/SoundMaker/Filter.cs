namespace Lexora.SoundMaker;

/// <summary>A second-order (biquad) filter.</summary>
public sealed class Filter
{
    private double b0 = 1,
        b1,
        b2,
        a1,
        a2,
        state1,
        state2;

    public Filter Band(double hertz, double quality) => Set(hertz, quality, (_, alpha) => (alpha, 0, -alpha));

    public Filter Low(double hertz, double quality = 0.707) =>
        Set(hertz, quality, (cos, _) => ((1 - cos) / 2, 1 - cos, (1 - cos) / 2));

    public Filter High(double hertz, double quality = 0.707) =>
        Set(hertz, quality, (cos, _) => ((1 + cos) / 2, -1 - cos, (1 + cos) / 2));

    /// <summary>Raises the level of frequencies above <paramref name="hertz"/>.</summary>
    public Filter Shelf(double hertz, double decibels, double quality = 0.707)
    {
        var gain = Math.Pow(10, decibels / 20);
        var rootOfGain = Math.Pow(10, decibels / 40);
        return Set(hertz, quality, (cos, alpha) =>
        {
            var high = gain * (1 + cos) / 2;
            var low = (1 - cos) / 2;
            return (high + low + rootOfGain * alpha, 2 * (low - high), high + low - rootOfGain * alpha);
        });
    }

    public double Apply(double value)
    {
        var result = b0 * value + state1;
        state1 = b1 * value - a1 * result + state2;
        state2 = b2 * value - a2 * result;
        return result;
    }

    private Filter Set(double hertz, double quality, Func<double, double, (double, double, double)> numerator)
    {
        var (sin, cos) = Math.SinCos(Math.Tau * hertz / Stereo.Rate);
        var alpha = sin / (2 * quality);
        (b0, b1, b2) = numerator(cos, alpha);
        var a0 = 1 + alpha;
        b0 /= a0;
        b1 /= a0;
        b2 /= a0;
        a1 = -2 * cos / a0;
        a2 = (1 - alpha) / a0;
        return this;
    }
}
