namespace Lexora.Engine;

/// <summary>A clip while it plays.</summary>
public sealed class Voice
{
    /// <summary>The shortest change of volume, so that nothing clicks.</summary>
    private const double MinFadeTime = 0.005;

    private readonly Mixer mixer;
    private readonly SoundClip clip;
    private readonly bool loops;

    /// <summary>What was read last of the clip, and how far it was heard.</summary>
    private readonly short[] samples;
    private int filled;
    private int position;

    /// <summary>Where the clip goes on in its file.</summary>
    private int next;

    /// <summary>Where it was over. Finding that out takes long in a damaged file, so a loop does it once.</summary>
    private int end = int.MaxValue;
    private bool hasStarted;
    private float volume;
    private float target;
    private int fadeLeft;
    private bool isFadingOut;

    internal Voice(Mixer mixer, SoundClip clip, float volume, bool loops)
    {
        (this.mixer, this.clip, this.loops) = (mixer, clip, loops);
        this.volume = target = volume;
        (samples, next) = (new short[Math.Min(clip.MaxBlockLength, 2 * clip.Frames)], clip.Start);
    }

    public bool IsPlaying { get; private set; } = true;

    /// <summary>Whether it was told to stop and only fades.</summary>
    public bool IsFadingOut => isFadingOut;

    /// <summary>Moves the volume evenly to another, in place of any fade that still runs.</summary>
    public void Fade(float to, double seconds = 0)
    {
        lock (mixer)
        {
            (target, isFadingOut) = (to, false);
            fadeLeft = (int)(Math.Max(seconds, MinFadeTime) * Mixer.Rate);
        }
    }

    /// <summary>Fades out and ends; a voice that was not heard yet ends at once.</summary>
    public void Stop(double seconds = 0)
    {
        lock (mixer)
        {
            Fade(0, seconds);
            isFadingOut = true;
            IsPlaying = hasStarted;
        }
    }

    /// <summary>Adds the next frames to those of the other voices.</summary>
    internal void Add(Span<float> frames)
    {
        for (var i = 0; i < frames.Length && IsPlaying; i += 2)
        {
            if (position == filled && !ReadNext())
            {
                IsPlaying = false;
                return;
            }

            if (fadeLeft > 0)
            {
                volume += (target - volume) / fadeLeft--;
            }

            frames[i] += samples[position] * volume / short.MaxValue;
            frames[i + 1] += samples[position + 1] * volume / short.MaxValue;
            position += 2;
            if (isFadingOut && fadeLeft == 0)
            {
                IsPlaying = false;
            }
        }
    }

    /// <summary>Reads on in the clip, or anew from its start; false when it is over.</summary>
    private bool ReadNext()
    {
        (filled, position) = (next == end ? 0 : clip.Read(ref next, samples), 0);
        if (filled == 0 && loops && hasStarted)
        {
            (end, next) = (next, clip.Start);
            filled = clip.Read(ref next, samples);
        }

        hasStarted |= filled > 0;
        return filled > 0;
    }
}
