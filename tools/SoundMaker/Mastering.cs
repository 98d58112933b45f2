namespace Lexora.SoundMaker;

/// <summary>Brings a finished sound to the loudness of all others, by ear rather than by peak.</summary>
public static class Mastering
{
    /// <summary>Loudness of an effect's loudest fifth of a second, and of music on the whole.</summary>
    private const double EffectLoudness = -20,
        MusicLoudness = -24;
    private const double MaxPeak = -3.2;

    public static void Finish(Stereo sound, double louder = 0)
    {
        foreach (var side in new[] { sound.Left, sound.Right })
        {
            var depth = new Filter().High(45);
            var height = new Filter().Low(7000);
            var begin = sound.Loops ? -Stereo.Rate : 0;
            for (var n = begin; n < side.Length; n++)
            {
                var value = height.Pass(depth.Pass(side[n < 0 ? n + side.Length : n]));
                if (n >= 0)
                {
                    side[n] = (float)value;
                }
            }
        }

        var wanted = louder + (sound.Loops ? MusicLoudness : EffectLoudness);
        Scale(sound, Math.Min(wanted - Loudness(sound), MaxPeak - Peak(sound)));
    }

    public static double Peak(Stereo sound) => Decibels(Math.Max(sound.Left.Max(Math.Abs), sound.Right.Max(Math.Abs)));

    /// <summary>In LUFS: the ear hears highs better than lows, and a short sound as softer than a long one.</summary>
    public static double Loudness(Stereo sound)
    {
        var energy = new double[sound.Length + 1];
        foreach (var side in new[] { sound.Left, sound.Right })
        {
            var head = new Filter().Shelf(1682, 4);
            var depth = new Filter().High(38, 0.5);
            for (var n = 0; n < side.Length; n++)
            {
                var heard = depth.Pass(head.Pass(side[n]));
                energy[n + 1] += heard * heard;
            }
        }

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

    private static void Scale(Stereo sound, double decibels)
    {
        var factor = (float)Math.Pow(10, decibels / 20);
        for (var n = 0; n < sound.Length; n++)
        {
            sound.Left[n] = sound.Left[n] * factor;
            sound.Right[n] = sound.Right[n] * factor;
        }
    }

    private static double Decibels(double value) => 20 * Math.Log10(value);
}
