namespace Lexora.Engine;

/// <summary>A playing clip.</summary>
public sealed class Voice
{
    /// <summary>Minimum duration of a volume change in seconds. A faster change would cause an audible click.</summary>
    private const double MinFadeTime = 0.005;

    private readonly Mixer mixer;
    private readonly SoundClip clip;
    private readonly bool loops;

    /// <summary>Buffer with the samples most recently read from the clip.</summary>
    private readonly short[] samples;

    /// <summary>Number of samples in the buffer.</summary>
    private int filled;

    /// <summary>Index of the next sample in the buffer to play.</summary>
    private int position;

    /// <summary>Offset in the file from which to read next.</summary>
    private int next;

    /// <summary>
    /// Offset at which the clip has ended. Finding it takes long in a damaged file, so it is stored in case the clip is
    /// repeated.
    /// </summary>
    private int end = int.MaxValue;
    private bool hasStarted;
    private float volume;
    private float target;
    private int fadeLeft;
    private bool isFadingOut;

    internal Voice(Mixer mixer, SoundClip clip, float volume, bool loops)
    {
        this.mixer = mixer;
        this.clip = clip;
        this.loops = loops;
        this.volume = target = volume;
        samples = new short[Math.Min(clip.MaxBlockLength, 2 * clip.Frames)];
        next = clip.Start;
    }

    public bool IsPlaying { get; private set; } = true;

    /// <summary>Whether the voice was stopped and is still fading out.</summary>
    public bool IsFadingOut => isFadingOut;

    /// <summary>Fades to another volume, in place of any fade in progress.</summary>
    public void Fade(float to, double seconds = 0)
    {
        lock (mixer)
        {
            target = to;
            isFadingOut = false;
            fadeLeft = (int)(Math.Max(seconds, MinFadeTime) * Mixer.Rate);
        }
    }

    /// <summary>Fades out and ends. A voice that wasn't heard yet ends immediately.</summary>
    public void Stop(double seconds = 0)
    {
        lock (mixer)
        {
            Fade(0, seconds);
            isFadingOut = true;
            IsPlaying = hasStarted;
        }
    }

    /// <summary>Adds the next frames of the clip to those of the other voices.</summary>
    internal void Add(Span<float> frames)
    {
        while (frames.Length > 0 && IsPlaying)
        {
            if (position == filled && !ReadNext())
            {
                IsPlaying = false;
                return;
            }

            // During a fade, the volume changes with each frame.
            if (fadeLeft > 0)
            {
                volume += (target - volume) / fadeLeft--;
            }

            var gain = volume / short.MaxValue;
            var part = samples.AsSpan(position, fadeLeft > 0 ? 2 : Math.Min(frames.Length, filled - position));
            for (var i = 0; i < part.Length; i++)
            {
                frames[i] += part[i] * gain;
            }

            frames = frames[part.Length..];
            position += part.Length;
            if (isFadingOut && fadeLeft == 0)
            {
                IsPlaying = false;
            }
        }
    }

    /// <summary>
    /// Reads the next samples of the clip, or the first ones again if it loops. Returns false if it has ended.
    /// </summary>
    private bool ReadNext()
    {
        filled = next == end ? 0 : clip.Read(ref next, samples);
        position = 0;
        if (filled == 0 && loops && hasStarted)
        {
            end = next;
            next = clip.Start;
            filled = clip.Read(ref next, samples);
        }

        hasStarted |= filled > 0;
        return filled > 0;
    }
}
