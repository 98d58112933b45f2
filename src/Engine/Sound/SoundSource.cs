namespace Lexora.Engine;

/// <summary>Plays one clip at a time.</summary>
public sealed class SoundSource : Component
{
    private Voice? voice;

    /// <summary>The clip that is playing, or that <see cref="Play()"/> will start.</summary>
    public SoundClip? Clip { get; set; }

    /// <summary>Volume of the clip, from 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Whether the clip is repeated.</summary>
    public bool Loops { get; init; }

    /// <summary>Whether a clip can be heard, including while it fades out.</summary>
    public bool IsPlaying => voice is { IsPlaying: true };

    public bool IsFadingOut => voice is { IsFadingOut: true };

    /// <summary>Plays <see cref="Clip"/> from the start.</summary>
    public void Play()
    {
        if (Clip is { } clip)
        {
            Play(clip, Volume);
        }
    }

    /// <summary>Plays a clip from the start, in place of the current one.</summary>
    public void Play(SoundClip clip, float volume, double fadeIn = 0)
    {
        Stop();
        Clip = clip;
        Volume = volume;
        // Always fade in a looping clip. Its recording starts with the fading end of the previous repetition instead of
        // silence.
        voice = Mixer.Main.Play(clip, fadeIn > 0 || Loops ? 0 : volume, Loops);
        voice.Fade(volume, fadeIn);
    }

    public void Stop(double fadeOut = 0)
    {
        voice?.Stop(fadeOut);
        if (fadeOut <= 0)
        {
            voice = null;
        }
    }

    protected override void OnDisabled() => Stop();
}
