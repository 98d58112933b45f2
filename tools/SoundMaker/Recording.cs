using System.Collections.Concurrent;

namespace Lexora.SoundMaker;

/// <summary>Recorded notes of an instrument from the sound font.</summary>
public sealed record Recording
{
    /// <summary>Length of the loudest part of a note, by which all notes are brought to the same level.</summary>
    private const double LevelWindow = 0.05;

    /// <summary>The part of <see cref="Seconds"/> in which a note fades out.</summary>
    private const double FadingPart = 0.4;

    /// <summary>Level, relative to the loudest part, below which the end of a note is cut off.</summary>
    private const double Silence = 0.002;

    private readonly ConcurrentDictionary<double, Lazy<float[]>> notes = [];

    /// <summary>Name of the instrument in the sound font.</summary>
    public required string Preset { get; init; }

    /// <summary>
    /// Number of a percussion instrument in the preset. It has no pitch: A4 plays it unchanged, other notes change its
    /// speed. Null for all other instruments.
    /// </summary>
    public int? Key { get; init; }

    public double Level { get; init; } = 1;

    /// <summary>Seconds after which a note is damped.</summary>
    public double Seconds { get; init; } = 2;

    /// <summary>
    /// Decibels per second by which a note fades more slowly than in the recording. This also makes its start softer in
    /// comparison.
    /// </summary>
    public double Sustain { get; init; }

    /// <summary>Decibels by which the overtones are louder than in the recording.</summary>
    public double Brightness { get; init; }

    /// <summary>Cutoff frequency in hertz.</summary>
    public double Tone { get; init; } = 12000;

    /// <param name="softness">See <see cref="Instrument.Softness"/>.</param>
    /// <param name="attack">Seconds until the note reaches its full level.</param>
    public float[] Play(SoundFontFile font, double hertz, double level, double softness, double attack, Random random)
    {
        // A random decibel more or less lets repeated notes differ, as those of a human player do.
        var brightness = Brightness + 40 * softness * Math.Log10(level) + 2 * random.NextDouble() - 1;
        var overtones = new Filter().Shelf(Math.Min(2.5 * hertz, 9000), brightness);
        var rise = Math.Max(1, Stereo.Frames(attack));
        level *= Level * (0.9 + 0.2 * random.NextDouble());
        var note = notes.GetOrAdd(hertz, _ => new(() => Render(font, hertz))).Value;
        var values = new float[note.Length];
        for (var n = 0; n < values.Length; n++)
        {
            values[n] = (float)(overtones.Apply(note[n]) * level * Instrument.Smooth(Math.Min(1, (double)n / rise)));
        }

        return values;
    }

    /// <summary>Returns a note at full level, without the silence at its start and end.</summary>
    private float[] Render(SoundFontFile font, double hertz)
    {
        var sample = font.Find(Preset, Key ?? (int)Math.Round(69 + 12 * Math.Log2(hertz / 440)));
        var values = sample.Render(Key == null ? hertz : sample.Hertz * hertz / 440, Seconds);
        var highPass = new Filter().High(30);
        var lowPass = new Filter().Low(Tone);
        for (var n = 0; n < values.Length; n++)
        {
            var gain = Math.Pow(10, Sustain * n / Stereo.Rate / 20);
            values[n] = (float)(lowPass.Apply(highPass.Apply(values[n])) * gain);
        }

        var peak = values.Max(Math.Abs);
        var start = Math.Max(0, Array.FindIndex(values, value => Math.Abs(value) > 0.02 * peak) - Stereo.Frames(0.001));
        var levels = values[start..].Chunk(Stereo.Frames(LevelWindow)).Select(GetLevel).ToList();
        var loudest = levels.Max();
        var audible = levels.FindLastIndex(level => level > Silence * loudest) + 1;
        values = values[start..Math.Min(values.Length, start + audible * Stereo.Frames(LevelWindow))];
        for (var n = 0; n < values.Length; n++)
        {
            var damping = Math.Min(1, (Seconds - n / (double)Stereo.Rate) / (FadingPart * Seconds));
            var end = Math.Min(1, (values.Length - n) / (double)Stereo.Frames(0.01));
            values[n] *= (float)(Instrument.Smooth(damping) * end / loudest);
        }

        return values;
    }

    private static double GetLevel(float[] values) =>
        Math.Sqrt(values.Sum(static value => (double)value * value) / values.Length);
}
