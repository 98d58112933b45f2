namespace Lexora.Engine;

/// <summary>Adds up all that plays. Its time is the frames it has mixed, so it runs alike with a device and without.</summary>
public sealed class Mixer
{
    public const int Rate = 32000;

    /// <summary>Above this the sum bends softly instead of breaking off at full level.</summary>
    private const float Knee = 0.8f;

    private readonly List<Voice> voices = [];
    private readonly HashSet<string> pauses = [];
    private float open = 1;

    /// <summary>There is something to hear again. Told on any thread.</summary>
    public event Action? PlaybackRequested;

    /// <summary>What the player hears.</summary>
    public static Mixer Main { get; } = new();

    /// <summary>Whether all sounds are held where they are.</summary>
    public bool IsPaused => pauses.Count > 0;

    /// <summary>Whether nothing is to be heard until somebody plays a sound or lets the paused ones go on.</summary>
    public bool IsSilent
    {
        get
        {
            lock (this)
            {
                return voices.Count == 0 || (IsPaused && open == 0);
            }
        }
    }

    /// <summary>Holds all sounds until everybody who paused them lets them go on. Each does so under a name of its own.</summary>
    public void Pause(string holder)
    {
        lock (this)
        {
            pauses.Add(holder);
        }
    }

    public void Resume(string holder)
    {
        lock (this)
        {
            pauses.Remove(holder);
        }

        PlaybackRequested?.Invoke();
    }

    public Voice Play(SoundClip clip, float volume = 1, bool loops = false)
    {
        var voice = new Voice(this, clip, volume, loops);
        lock (this)
        {
            voices.Add(voice);
        }

        PlaybackRequested?.Invoke();

        return voice;
    }

    /// <summary>Ends all sounds at once. Afterwards none of their clips is read.</summary>
    public void Clear()
    {
        lock (this)
        {
            voices.Clear();
        }
    }

    /// <summary>Fills the buffer with the next frames, left and right in turn, from -1 to 1.</summary>
    public void Mix(Span<float> frames)
    {
        frames.Clear();
        bool isPaused;
        lock (this)
        {
            isPaused = IsPaused;
            if (isPaused && open == 0)
            {
                return;
            }

            foreach (var voice in voices)
            {
                voice.Add(frames);
            }

            voices.RemoveAll(voice => !voice.IsPlaying);
        }

        // A pause closes over one buffer and opens over the next.
        var step = ((isPaused ? 0 : 1) - open) / frames.Length;
        for (var i = 0; i < frames.Length; i++)
        {
            open += step;
            frames[i] = SoftClip(frames[i]) * open;
        }

        open = isPaused ? 0 : 1;
    }

    private static float SoftClip(float value)
    {
        var above = Math.Abs(value) - Knee;
        return above <= 0 ? value : MathF.CopySign(Knee + (1 - Knee) * above / (above + 1 - Knee), value);
    }
}
