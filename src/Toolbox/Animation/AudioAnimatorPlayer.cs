namespace Lexora.Kit;

/// <summary>Plays sounds at the moments of the animations of its object, as far as the player has effects switched on.</summary>
public sealed class AudioAnimatorPlayer : Component
{
    public IReadOnlyList<SoundSource> AudioSources { get; init; } = [];

    /// <summary>Starts all sounds, each from its beginning.</summary>
    public void PlaySound()
    {
        for (var index = 0; index < AudioSources.Count; index++)
        {
            PlaySound(index);
        }
    }

    public void PlaySound(int index)
    {
        if (KitHost.SoundEnabled())
        {
            AudioSources[index].Play();
        }
    }

    /// <summary>The name by which some animations ask for a single sound.</summary>
    public void PlaySounds(int index) => PlaySound(index);
}
