namespace Lexora.SoundMaker;

/// <summary>A short burst of filtered noise, such as the touch of a finger, felt or a brush.</summary>
public sealed record Touch
{
    public double Level { get; init; }

    /// <summary>
    /// Center frequency at the start, in hertz. It changes to <see cref="To"/> by the end, or stays constant if that is
    /// 0.
    /// </summary>
    public double Hertz { get; init; }
    public double To { get; init; }

    /// <summary>Quality factor of the band-pass filter: 0.5 is a wide band, 5 is almost a whistle.</summary>
    public double Focus { get; init; } = 0.7;
    public double Rise { get; init; } = 0.0005;

    /// <summary>Seconds in which the noise decays by 60 dB.</summary>
    public double Fall { get; init; }

    public void Play(Stereo sound, int start, double level, double pan, Random random)
    {
        var rise = Math.Max(1, Stereo.Frames(Rise));
        var fall = Stereo.Frames(Fall);
        var band = new Filter();
        var values = new float[rise + fall];
        for (var n = 0; n < values.Length; n++)
        {
            if (n % 32 == 0)
            {
                band.Band(Hertz * Math.Pow(To > 0 ? To / Hertz : 1, (double)n / values.Length), Focus);
            }

            var shape = n < rise ? Instrument.Smooth((double)n / rise) : Math.Pow(10, -3.0 * (n - rise) / fall);
            values[n] = (float)(band.Apply(random.NextDouble() * 2 - 1) * shape * Level * level);
        }

        sound.Add(start, values, pan);
    }
}
