namespace Lexora.SoundMaker;

/// <summary>The reverberation of a room: early reflections and an optional tail.</summary>
public sealed record Room
{
    /// <summary>Level of the early reflections.</summary>
    public double Near { get; init; }

    /// <summary>Level of the reverb tail, which follows the early reflections. 0 for no tail.</summary>
    public double Tail { get; init; }
    public double Seconds { get; init; } = 0.5;

    /// <summary>Cutoff frequency of the reverberation in hertz.</summary>
    public double Tone { get; init; } = 3500;

    private static readonly int[] LeftWalls = Delays(0.0043, 0.0079, 0.0127, 0.0191, 0.0263);
    private static readonly int[] RightWalls = Delays(0.0053, 0.0091, 0.0139, 0.0173, 0.0281);
    private static readonly double[] ReverbDelays = [0.0297, 0.0371, 0.0411, 0.0437];

    private static int[] Delays(params double[] seconds) => [.. seconds.Select(Stereo.Frames)];

    public void AddReverb(Stereo sound)
    {
        var wetLeft = new float[sound.Length];
        var wetRight = new float[sound.Length];
        var left = new Filter().Low(Tone);
        var right = new Filter().Low(Tone);
        var lines = ReverbDelays.Select(seconds => new float[Stereo.Frames(seconds)]).ToArray();
        var fades = ReverbDelays.Select(seconds => Math.Pow(10, -3 * seconds / Seconds)).ToArray();
        var damped = new double[ReverbDelays.Length];
        // Process a looping sound twice, so that the reverb of its end continues into its start.
        for (var time = sound.Loops ? 0 : sound.Length; time < 2 * sound.Length; time++)
        {
            var n = time % sound.Length;
            var sum = 0.0;
            for (var i = 0; i < lines.Length; i++)
            {
                damped[i] += 0.45 * (lines[i][time % lines[i].Length] - damped[i]);
                sum += damped[i];
            }

            for (var i = 0; i < lines.Length; i++)
            {
                var source = i % 2 == 0 ? sound.Left[n] : sound.Right[n];
                lines[i][time % lines[i].Length] = (float)(source + fades[i] * (damped[i] - sum / 2));
            }

            wetLeft[n] = (float)left.Apply(Near * Walls(sound.Right, n, LeftWalls) + Tail * (damped[0] + damped[2]));
            wetRight[n] = (float)right.Apply(Near * Walls(sound.Left, n, RightWalls) + Tail * (damped[1] + damped[3]));
        }

        for (var n = 0; n < sound.Length; n++)
        {
            sound.Left[n] += wetLeft[n];
            sound.Right[n] += wetRight[n];
        }

        double Walls(float[] source, int n, int[] walls)
        {
            var sum = 0.0;
            var level = 1.0;
            foreach (var wall in walls)
            {
                var at = n - wall;
                level *= -0.75;
                if (at >= 0 || sound.Loops)
                {
                    sum += level * source[at < 0 ? at + sound.Length : at];
                }
            }

            return sum;
        }
    }
}
