namespace Lexora.SoundMaker;

/// <summary>
/// Something that is struck, plucked or brushed: what rings in it and what the touch itself sounds like.
/// </summary>
public sealed record Instrument
{
    /// <summary>
    /// What rings: a multiple of the note's pitch, a level, and the seconds until it is 60 dB down at A4.
    /// </summary>
    public double[][] Partials { get; init; } = [];
    public Touch[] Touches { get; init; } = [];

    /// <summary>Seconds until a partial has its full level.</summary>
    public double Attack { get; init; } = 0.001;

    /// <summary>How much sooner high notes fade than low ones.</summary>
    public double Damping { get; init; } = 0.5;

    /// <summary>How much duller a soft stroke is than a hard one.</summary>
    public double Softness { get; init; } = 0.4;

    /// <summary>Cents between the two parts of every partial, which stand a little left and right.</summary>
    public double Detune { get; init; } = 3;

    /// <summary>Cents by which one stroke may be off another: a tile is not struck twice in the same place.</summary>
    public double Stray { get; init; } = 2;

    /// <summary>Semitones by which the pitch starts too high, and the seconds in which it settles.</summary>
    public double Bend { get; init; }
    public double Settle { get; init; } = 0.02;

    /// <summary>Seconds between the notes of a chord.</summary>
    public double Strum { get; init; } = 0.012;

    private const double MaxFrequency = 9000;

    public double GetDuration(double hertz) =>
        Touches
            .Select(touch => touch.Rise + touch.Fall)
            .Concat(Partials.Select(partial => Attack + Seconds(partial[2], hertz)))
            .Max();

    public void Play(Stereo sound, int start, double hertz, double level, Random hand)
    {
        var pan = Math.Clamp(Math.Log2(hertz / 440) * 0.12, -0.3, 0.3);
        hertz *= Math.Pow(2, (hand.NextDouble() * 2 - 1) * Stray / 1200);
        for (var i = 0; i < Partials.Length; i++)
        {
            var ratio = Partials[i][0];
            var strength = Partials[i][1];
            var seconds = Seconds(Partials[i][2], hertz);
            var loudness = strength * level * Math.Pow(level, Softness * i) * (0.9 + 0.2 * hand.NextDouble());
            if (hertz * ratio > MaxFrequency)
            {
                continue;
            }

            var half = Math.Pow(2, Detune / 2400);
            PlayPartial(sound, start, hertz * ratio * half, loudness * 0.7, seconds, pan - 0.15);
            PlayPartial(sound, start, hertz * ratio / half, loudness * 0.3, seconds, pan + 0.35);
        }

        foreach (var touch in Touches)
        {
            touch.Play(sound, start, level, pan, hand);
        }
    }

    private double Seconds(double atA4, double hertz) => atA4 * Math.Pow(440 / hertz, Damping);

    /// <summary>A sine that starts at zero and fades: a point that turns round the origin and nears it.</summary>
    private void PlayPartial(Stereo sound, int start, double hertz, double level, double seconds, double pan)
    {
        var x = level;
        var y = 0.0;
        var cos = 0.0;
        var sin = 0.0;
        var fade = Math.Pow(10, -3 / (seconds * Stereo.Rate));
        var rise = Math.Max(1, Stereo.Frames(Attack));
        var length = rise + Stereo.Frames(seconds * 1.2);
        Span<float> moment = stackalloc float[64];
        for (var n = 0; n < length; n += moment.Length)
        {
            if (n == 0 || Bend != 0)
            {
                var bent = hertz * Math.Pow(2, Bend / 12 * Math.Exp(-n / (Settle * Stereo.Rate)));
                (sin, cos) = Math.SinCos(Math.Tau * bent / Stereo.Rate);
                sin = sin * fade;
                cos = cos * fade;
            }

            for (var i = 0; i < moment.Length; i++)
            {
                moment[i] = (float)(n + i < rise ? y * Smooth((double)(n + i) / rise) : y);
                (x, y) = (x * cos - y * sin, x * sin + y * cos);
            }

            sound.Add(start + n, moment, pan);
        }
    }

    internal static double Smooth(double t) => t * t * (3 - 2 * t);
}
