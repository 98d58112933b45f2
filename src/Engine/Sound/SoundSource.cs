namespace Lexora.Engine;

/// <summary>A place in the scene that plays one clip at a time.</summary>
public sealed class SoundSource : Component
{
    private Voice? voice;

    /// <summary>What plays here, or will when the source is told to.</summary>
    public SoundClip? Clip { get; set; }

    /// <summary>How loud the clip plays, from 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Whether the clip starts again when it ends.</summary>
    public bool Loops { get; init; }

    /// <summary>Whether a clip sounds, also while it fades out.</summary>
    public bool IsPlaying => voice is { IsPlaying: true };

    public bool IsFadingOut => voice is { IsFadingOut: true };

    /// <summary>Plays its own clip from the start.</summary>
    public void Play()
    {
        if (Clip is { } clip)
        {
            Play(clip, Volume);
        }
    }

    /// <summary>Plays a clip from its start, in place of what still sounds here.</summary>
    public void Play(SoundClip clip, float volume, double fadeIn = 0)
    {
        Stop();
        (Clip, Volume) = (clip, volume);
        // A loop starts in the fading tail of its own end.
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
