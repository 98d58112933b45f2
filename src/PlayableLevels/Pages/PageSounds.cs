namespace PlayableLevel.Pages;

/// <summary>What a page plays: sound files of its folder, on a mixer of its own.</summary>
internal sealed class PageSounds : IDisposable
{
    private readonly Dictionary<string, SoundClip?> clips = [];
    private readonly Dictionary<int, Voice> voices = [];
    private int last;

    public PageSounds() => SoundDevice.Add(Mixer);

    public Mixer Mixer { get; } = new();

    /// <summary>Plays a file from its start.</summary>
    /// <returns>The number of the voice; 0 for none.</returns>
    public int Play(string? path, float volume, bool loops)
    {
        if (path == null || Find(path) is not { } clip)
        {
            return 0;
        }

        foreach (var ended in voices.Where(static voice => !voice.Value.IsPlaying).Select(static voice => voice.Key).ToList())
        {
            voices.Remove(ended);
        }

        voices[++last] = Mixer.Play(clip, volume, loops);
        return last;
    }

    /// <summary>Changes the volume of a voice, or ends it with one below 0.</summary>
    public int Turn(int number, float volume)
    {
        if (voices.TryGetValue(number, out var voice))
        {
            if (volume < 0)
            {
                voice.Stop();
                voices.Remove(number);
            }
            else
            {
                voice.Fade(volume);
            }
        }

        return number;
    }

    public bool IsPlaying(int number) => voices.TryGetValue(number, out var voice) && voice.IsPlaying;

    public void Dispose() => SoundDevice.Remove(Mixer);

    private SoundClip? Find(string path)
    {
        if (!clips.TryGetValue(path, out var clip))
        {
            try
            {
                clip = new(path);
            }
            catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
            {
                Log.Warning($"[PlayableLevel] Page: the sound {Path.GetFileName(path)} can't be played: {exception.Message}");
            }

            clips[path] = clip;
        }

        return clip;
    }
}
