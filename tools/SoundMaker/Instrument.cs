namespace Lexora.SoundMaker;

/// <summary>
/// A struck, plucked or brushed instrument. Its sound consists of a recorded note, of decaying partials, and of the noise
/// that the finger, mallet or brush makes. Each of them is optional.
/// </summary>
public sealed record Instrument
{
    public Recording? Recording { get; init; }

    /// <summary>Name of the synthesized instrument that plays if the sound font isn't installed.</summary>
    public string? Substitute { get; init; }

    /// <summary>
    /// Each partial has three numbers: its frequency as a multiple of the note's pitch, its level, and the seconds in
    /// which it decays by 60 dB at A4.
    /// </summary>
    public double[][] Partials { get; init; } = [];
    public Touch[] Touches { get; init; } = [];

    /// <summary>Seconds until a partial reaches its full level.</summary>
    public double Attack { get; init; } = 0.001;

    /// <summary>
    /// How much shorter high notes ring than low ones: 0 for no difference, 1 for half as long in each higher octave.
    /// </summary>
    public double Damping { get; init; } = 0.5;

    /// <summary>
    /// How much quieter the higher partials become than the first one when a note is played softly. 0 for no
    /// difference.
    /// </summary>
    public double Softness { get; init; } = 0.4;

    /// <summary>
    /// Each partial consists of two sine waves, one further to the left and one further to the right. This is the
    /// difference between their pitches, in cents.
    /// </summary>
    public double Detune { get; init; } = 3;

    /// <summary>Maximum random deviation of the pitch in cents, so that repeated strokes differ.</summary>
    public double Stray { get; init; } = 2;

    /// <summary>Number of semitones by which a note starts above its pitch.</summary>
    public double Bend { get; init; }

    /// <summary>
    /// Time constant, in seconds, with which the pitch falls from the raised start to the note's own pitch. See
    /// <see cref="Bend"/>.
    /// </summary>
    public double Settle { get; init; } = 0.02;

    public double Strum { get; init; } = 0.012;

    private const double MaxFrequency = 9000;

    public double GetDuration(double hertz) =>
        Touches
            .Select(touch => touch.Rise + touch.Fall)
            .Concat(Partials.Select(partial => Attack + Seconds(partial[2], hertz)))
            .Append(Recording?.Seconds ?? 0)
            .Max();

    public void Play(Stereo sound, int start, double hertz, double level, Random random, SoundFontFile? font = null)
    {
        var pan = Math.Clamp(Math.Log2(hertz / 440) * 0.05, -0.3, 0.3);
        if (Recording != null && font != null)
        {
            sound.Add(start, Recording.Play(font, hertz, level, Softness, Attack, random), pan);
        }

        hertz *= Math.Pow(2, (random.NextDouble() * 2 - 1) * Stray / 1200);
        for (var i = 0; i < Partials.Length; i++)
        {
            var ratio = Partials[i][0];
            var seconds = Seconds(Partials[i][2], hertz);
            var loudness = Partials[i][1] * level * Math.Pow(level, Softness * i) * (0.9 + 0.2 * random.NextDouble());
            if (hertz * ratio > MaxFrequency)
            {
                continue;
            }

            var halfDetune = Math.Pow(2, Detune / 2400);
            PlayPartial(sound, start, hertz * ratio * halfDetune, loudness * 0.7, seconds, pan - 0.15);
            PlayPartial(sound, start, hertz * ratio / halfDetune, loudness * 0.3, seconds, pan + 0.35);
        }

        foreach (var touch in Touches)
        {
            touch.Play(sound, start, level, pan, random);
        }
    }

    private double Seconds(double atA4, double hertz) => atA4 * Math.Pow(440 / hertz, Damping);

    /// <summary>
    /// Adds a decaying sine wave. Rotating a vector is faster than calculating a sine for each sample.
    /// </summary>
    private void PlayPartial(Stereo sound, int start, double hertz, double level, double seconds, double pan)
    {
        var x = level;
        var y = 0.0;
        var cos = 0.0;
        var sin = 0.0;
        var fade = Math.Pow(10, -3 / (seconds * Stereo.Rate));
        var rise = Math.Max(1, Stereo.Frames(Attack));
        var length = rise + Stereo.Frames(seconds * 1.2);
        Span<float> block = stackalloc float[64];
        for (var n = 0; n < length; n += block.Length)
        {
            if (n == 0 || Bend != 0)
            {
                var currentHertz = hertz * Math.Pow(2, Bend / 12 * Math.Exp(-n / (Settle * Stereo.Rate)));
                (sin, cos) = Math.SinCos(Math.Tau * currentHertz / Stereo.Rate);
                sin *= fade;
                cos *= fade;
            }

            for (var i = 0; i < block.Length; i++)
            {
                block[i] = (float)(n + i < rise ? y * Smooth((double)(n + i) / rise) : y);
                (x, y) = (x * cos - y * sin, x * sin + y * cos);
            }

            sound.Add(start + n, block, pan);
        }
    }

    internal static double Smooth(double t) => t * t * (3 - 2 * t);
}
