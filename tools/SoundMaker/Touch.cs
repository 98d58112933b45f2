namespace Lexora.SoundMaker;

/// <summary>A breath of noise in a narrow band: a finger, felt, a brush.</summary>
public sealed record Touch
{
    public double Level { get; init; }

    /// <summary>The middle of the band at the start and, where it moves, at the end.</summary>
    public double Hertz { get; init; }
    public double To { get; init; }

    /// <summary>How narrow the band is: 0.5 is wide, 5 nearly a whistle.</summary>
    public double Focus { get; init; } = 0.7;
    public double Rise { get; init; } = 0.0005;

    /// <summary>Seconds until the noise is 60 dB down.</summary>
    public double Fall { get; init; }

    public void Play(Stereo sound, int start, double level, double pan, Random hand)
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
            values[n] = (float)(band.Pass(hand.NextDouble() * 2 - 1) * shape * Level * level);
        }

        sound.Add(start, values, pan);
    }
}
