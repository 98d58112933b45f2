namespace Lexora.SoundMaker;

/// <summary>Brings all sounds to the same perceived loudness.</summary>
public static class Mastering
{
    /// <summary>
    /// Target loudness in LUFS. Measured over the loudest 200 ms of an effect, and over a whole piece of music. Music has the
    /// level at which it is heard, because quieter files are smaller.
    /// </summary>
    private const double EffectLoudness = -20,
        MusicLoudness = -28;
    private const double MaxPeak = -3.2;

    /// <summary>
    /// How much the differences in loudness between the passages of a piece are reduced: 0 keeps them, 1 removes them.
    /// Without this, sparse passages can't be heard on a laptop, and loud ones cover the effects.
    /// </summary>
    private const double MusicEvenness = 0.6;

    /// <summary>Seconds of music around each sample that determine how loud a passage is.</summary>
    private const double Passage = 2;

    /// <summary>
    /// Level of the difference between the channels of music, compared with the full width. A smaller difference takes less
    /// space in the file.
    /// </summary>
    private const float MusicWidth = 0.7f;

    public static void Finish(Stereo sound, double boost = 0)
    {
        foreach (var side in new[] { sound.Left, sound.Right })
        {
            var highPass = new Filter().High(45);
            var lowPass = new Filter().Low(7000);
            var start = sound.Loops ? -Stereo.Rate : 0;
            for (var n = start; n < side.Length; n++)
            {
                var value = lowPass.Apply(highPass.Apply(side[n < 0 ? n + side.Length : n]));
                if (n >= 0)
                {
                    side[n] = (float)value;
                }
            }
        }

        if (sound.Loops)
        {
            Narrow(sound);
            EvenOut(sound);
        }

        var target = boost + (sound.Loops ? MusicLoudness : EffectLoudness);
        sound.Scale((float)Math.Pow(10, Math.Min(target - Loudness(sound), MaxPeak - Peak(sound)) / 20));
    }

    private static void Narrow(Stereo sound)
    {
        for (var n = 0; n < sound.Length; n++)
        {
            var middle = (sound.Left[n] + sound.Right[n]) / 2;
            sound.Left[n] = middle + MusicWidth * (sound.Left[n] - middle);
            sound.Right[n] = middle + MusicWidth * (sound.Right[n] - middle);
        }
    }

    /// <summary>Makes quiet passages louder and loud ones quieter.</summary>
    private static void EvenOut(Stereo sound)
    {
        // Average twice, so that the volume doesn't change noticeably when a loud note enters the passage.
        var energy = Average(Average(Energy(sound), Stereo.Frames(Passage / 2)), Stereo.Frames(Passage / 2));
        var mean = energy.Average();
        for (var n = 0; n < sound.Length && mean > 0; n++)
        {
            var gain = (float)Math.Pow(Math.Max(energy[n] / mean, 0.01), -MusicEvenness / 2);
            sound.Left[n] *= gain;
            sound.Right[n] *= gain;
        }
    }

    /// <summary>Returns the average of the values around each value of a loop.</summary>
    private static double[] Average(double[] values, int window)
    {
        var averages = new double[values.Length];
        var sum = values.Take(window).Sum();
        for (var n = 0; n < values.Length; n++)
        {
            averages[(n + window / 2) % values.Length] = sum / window;
            sum += values[(n + window) % values.Length] - values[n];
        }

        return averages;
    }

    public static double Peak(Stereo sound) => Decibels(Math.Max(sound.Left.Max(Math.Abs), sound.Right.Max(Math.Abs)));

    /// <summary>
    /// The perceived loudness in LUFS. Human hearing is more sensitive to high frequencies, and perceives sounds
    /// shorter than 200 ms as quieter.
    /// </summary>
    public static double Loudness(Stereo sound)
    {
        double[] energy = [0, .. Energy(sound)];
        for (var n = 0; n < sound.Length; n++)
        {
            energy[n + 1] += energy[n];
        }

        var window = sound.Loops ? sound.Length : Stereo.Frames(0.2);
        var loudest = 0.0;
        for (var n = 0; n < sound.Length; n += 64)
        {
            loudest = Math.Max(loudest, energy[Math.Min(n + window, sound.Length)] - energy[n]);
        }

        return Decibels(Math.Sqrt(loudest / window)) - 0.7;
    }

    /// <summary>Returns the energy of each sample, weighted by how sensitive human hearing is to its frequencies.</summary>
    private static double[] Energy(Stereo sound)
    {
        var energy = new double[sound.Length];
        foreach (var side in new[] { sound.Left, sound.Right })
        {
            var shelf = new Filter().Shelf(1682, 4);
            var highPass = new Filter().High(38, 0.5);
            for (var n = 0; n < side.Length; n++)
            {
                var weighted = highPass.Apply(shelf.Apply(side[n]));
                energy[n] += weighted * weighted;
            }
        }

        return energy;
    }

    private static double Decibels(double value) => 20 * Math.Log10(value);
}
