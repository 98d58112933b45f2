namespace Lexora.Engine;

/// <summary>
/// Mixes all playing sounds. Its clock is the number of mixed frames, so it works the same with and without a sound
/// device.
/// </summary>
public sealed class Mixer
{
    public const int Rate = 32000;

    /// <summary>Above this level, the sum is compressed softly instead of being clipped.</summary>
    private const float Knee = 0.8f;

    private readonly List<Voice> voices = [];
    private readonly HashSet<string> pauses = [];
    private float pauseGain = 1;
    private double pauseFadeTime;

    /// <summary>Raised when a sound is started or resumed. Can be raised on any thread.</summary>
    public event Action? PlaybackRequested;

    /// <summary>The mixer that the player hears.</summary>
    public static Mixer Main { get; } = new();

    /// <summary>Whether all sounds are paused.</summary>
    public bool IsPaused => pauses.Count > 0;

    /// <summary>Whether nothing will be heard until a sound is started or resumed.</summary>
    public bool IsSilent
    {
        get
        {
            lock (this)
            {
                return voices.Count == 0 || (IsPaused && pauseGain == 0);
            }
        }
    }

    /// <summary>
    /// Pauses all sounds until every caller that has paused them has also resumed them. Each caller passes its own
    /// name.
    /// </summary>
    /// <param name="fadeTime">Seconds in which the sounds fade out.</param>
    public void Pause(string holder, double fadeTime = 0)
    {
        lock (this)
        {
            pauses.Add(holder);
            pauseFadeTime = fadeTime;
        }
    }

    /// <param name="fadeTime">Seconds in which the sounds fade in again.</param>
    public void Resume(string holder, double fadeTime = 0)
    {
        lock (this)
        {
            pauses.Remove(holder);
            pauseFadeTime = fadeTime;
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

    /// <summary>Stops all sounds immediately. Their clips are not read afterwards.</summary>
    public void Clear()
    {
        lock (this)
        {
            voices.Clear();
        }
    }

    /// <summary>Fills the buffer with the next frames: alternating left and right samples from -1 to 1.</summary>
    public void Mix(Span<float> frames)
    {
        frames.Clear();
        bool isPaused;
        double fadeTime;
        lock (this)
        {
            isPaused = IsPaused;
            fadeTime = pauseFadeTime;
            if (isPaused && pauseGain == 0)
            {
                return;
            }

            foreach (var voice in voices)
            {
                voice.Add(frames);
            }

            voices.RemoveAll(voice => !voice.IsPlaying);
        }

        // Fade over at least one buffer when paused or resumed, because a sudden change would cause an audible click.
        var change = (float)Math.Min(1, frames.Length / (2 * Rate * fadeTime));
        var gain = Math.Clamp(isPaused ? pauseGain - change : pauseGain + change, 0, 1);
        var step = (gain - pauseGain) / frames.Length;
        for (var i = 0; i < frames.Length; i++)
        {
            frames[i] = SoftClip(frames[i]) * (pauseGain + step * (i + 1));
        }

        pauseGain = gain;
    }

    private static float SoftClip(float value)
    {
        var above = Math.Abs(value) - Knee;
        return above <= 0 ? value : MathF.CopySign(Knee + (1 - Knee) * above / (above + 1 - Knee), value);
    }
}
