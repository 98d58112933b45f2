namespace Lexora.Engine;

/// <summary>A place in the scene that plays one clip at a time.</summary>
public sealed class SoundSource : Component
{
    private Voice? voice;

    public SoundClip? Clip { get; private set; }

    /// <summary>Whether the clip starts again when it ends.</summary>
    public bool Loops { get; init; }

    /// <summary>Whether a clip sounds, also while it fades out.</summary>
    public bool IsPlaying => voice is { IsPlaying: true };

    public bool IsEnding => voice is { IsEnding: true };

    /// <summary>Plays a clip from its start, in place of what still sounds here.</summary>
    public void Play(SoundClip clip, float volume, double fadeIn = 0)
    {
        Stop();
        Clip = clip;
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
