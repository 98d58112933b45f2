namespace Lexora.Kit;

/// <summary>Plays the object's sounds on its animation events, unless sound effects are switched off.</summary>
public sealed class AudioAnimatorPlayer : Component
{
    public IReadOnlyList<SoundSource> AudioSources { get; init; } = [];

    /// <summary>Plays all sounds from the beginning.</summary>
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

    /// <summary>Alias of <see cref="PlaySound(int)"/> for existing animation events.</summary>
    public void PlaySounds(int index) => PlaySound(index);
}
