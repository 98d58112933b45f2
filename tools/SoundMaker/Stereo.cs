namespace Lexora.SoundMaker;

/// <summary>
/// The samples of a stereo sound. A looping sound wraps around: notes that ring past its end continue at its start.
/// </summary>
public sealed class Stereo(int length, bool loops = false)
{
    public const int Rate = 32000;

    public float[] Left { get; } = new float[length];
    public float[] Right { get; } = new float[length];
    public int Length => length;
    public double Seconds => length / (double)Rate;
    public bool Loops => loops;

    /// <summary>The sum of all squared samples.</summary>
    public double Energy => Left.Concat(Right).Sum(static value => (double)value * value);

    /// <summary>Mixes values into the sound. <paramref name="pan"/> goes from -1 (left) to 1 (right).</summary>
    public void Add(int start, ReadOnlySpan<float> values, double pan)
    {
        var leftLevel = (float)(1 - pan);
        var rightLevel = (float)(1 + pan);
        while (values.Length > 0 && (loops || start < length))
        {
            start %= length;
            var count = Math.Min(values.Length, length - start);
            for (var n = 0; n < count; n++)
            {
                Left[start + n] += values[n] * leftLevel;
                Right[start + n] += values[n] * rightLevel;
            }

            start += count;
            values = values[count..];
        }
    }

    /// <summary>Mixes another sound into this one. What extends beyond the end is left out.</summary>
    /// <param name="start">Start of the other sound in seconds.</param>
    public void Add(Stereo other, double start = 0)
    {
        var first = Frames(start);
        for (var n = 0; n < Math.Min(other.Length, length - first); n++)
        {
            Left[first + n] += other.Left[n];
            Right[first + n] += other.Right[n];
        }
    }

    /// <summary>Returns a copy of the part between two times in seconds.</summary>
    public Stereo Cut(double start, double end)
    {
        var part = new Stereo(Frames(end) - Frames(start), loops);
        Left.AsSpan(Frames(start), part.Length).CopyTo(part.Left);
        Right.AsSpan(Frames(start), part.Length).CopyTo(part.Right);
        return part;
    }

    public void Scale(float factor)
    {
        for (var n = 0; n < length; n++)
        {
            Left[n] *= factor;
            Right[n] *= factor;
        }
    }

    public static int Frames(double seconds) => (int)(seconds * Rate);
}
