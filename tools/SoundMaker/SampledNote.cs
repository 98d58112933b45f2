namespace Lexora.SoundMaker;

/// <summary>A recorded note from a sound font, and how it fades. Other notes are made by changing its speed.</summary>
public sealed class SampledNote
{
    /// <summary>Number of original samples on each side that determine a value between two samples.</summary>
    private const int HalfWidth = 8;

    /// <summary>Number of steps between two samples for which <see cref="Kernel"/> has a value.</summary>
    private const int Positions = 2048;

    /// <summary>One side of a sine that fades out (a Lanczos kernel).</summary>
    private static readonly float[] Kernel =
    [
        .. Enumerable.Range(0, HalfWidth * Positions).Select(static step => (float)Lanczos(step / (double)Positions)),
        0,
    ];

    /// <summary>Pitch of the recording.</summary>
    public required double Hertz { get; init; }

    /// <summary>Samples per second.</summary>
    public required int Rate { get; init; }
    public required float[] Samples { get; init; }

    /// <summary>The part that is repeated to make the note longer. Null if the recording is played once.</summary>
    public Range? Loop { get; init; }

    /// <summary>Seconds before the note starts to fade.</summary>
    public double Hold { get; init; }

    /// <summary>Seconds in which the note fades by 100 dB.</summary>
    public double Decay { get; init; }

    /// <summary>Level in dB at which the note stops fading.</summary>
    public double Sustain { get; init; }

    /// <summary>Renders a note.</summary>
    /// <param name="seconds">Maximum length.</param>
    public float[] Render(double hertz, double seconds)
    {
        var speed = hertz / Hertz * Rate / Stereo.Rate;
        var length = Stereo.Frames(seconds);
        if (Loop == null)
        {
            length = Math.Min(length, (int)(Samples.Length / speed));
        }

        // A wider kernel also removes the frequencies that are too high for the new sampling rate.
        var scale = Math.Min(1, 1 / speed);
        var reach = HalfWidth / scale;
        var values = new float[length];
        for (var n = 0; n < length; n++)
        {
            var time = n * speed;
            var sum = 0f;
            for (var i = Math.Max(0, (int)Math.Ceiling(time - reach)); i < time + reach; i++)
            {
                sum += At(i) * Kernel[(int)(Math.Abs(i - time) * scale * Positions)];
            }

            var fade = 100 * Math.Max(0, n / (double)Stereo.Rate - Hold) / Decay;
            var level = Math.Max(Sustain, -fade);
            values[n] = (float)(sum * scale * Math.Pow(10, level / 20));
        }

        return values;
    }

    private float At(int index)
    {
        if (Loop is { } loop && index >= loop.End.Value)
        {
            index = loop.Start.Value + (index - loop.Start.Value) % (loop.End.Value - loop.Start.Value);
        }

        return index < Samples.Length ? Samples[index] : 0;
    }

    private static double Lanczos(double distance) => distance == 0 ? 1 : Sinc(distance) * Sinc(distance / HalfWidth);

    private static double Sinc(double x) => Math.Sin(Math.PI * x) / (Math.PI * x);
}
