namespace PlayableLevel.Pages;

/// <summary>What a page plays: sound files of its folder, on a mixer of its own.</summary>
internal sealed class PageSounds : IDisposable
{
    /// <summary>At a time. More are only noise, and work for the mixer.</summary>
    private const int MostVoices = 32;

    private readonly PageAddress address;
    private readonly Dictionary<string, SoundClip?> clips = [];
    private readonly Dictionary<int, Voice?> voices = [];

    public PageSounds(PageAddress address)
    {
        this.address = address;
        SoundDevice.Add(Mixer);
    }

    public Mixer Mixer { get; } = new();

    public void Follow(IEnumerable<PageSound> wishes)
    {
        foreach (var (number, file, wished, loops) in wishes)
        {
            // What is no number would silence all that plays beside it.
            var volume = float.IsNaN(wished) ? 0 : Math.Min(wished, 1);
            if (file != null)
            {
                voices[number] = voices.Count < MostVoices && Find(file) is { } clip ? Mixer.Play(clip, volume, loops) : null;
            }
            else if (volume < 0)
            {
                voices.GetValueOrDefault(number)?.Stop();
            }
            else
            {
                voices.GetValueOrDefault(number)?.Fade(volume);
            }
        }
    }

    /// <summary>The voices that have ended since this was asked last.</summary>
    public int[] TakeSilent()
    {
        int[] silent = [.. voices.Where(static voice => voice.Value?.IsPlaying != true).Select(static voice => voice.Key)];
        Array.ForEach(silent, number => voices.Remove(number));
        return silent;
    }

    public void Dispose() => SoundDevice.Remove(Mixer);

    private SoundClip? Find(string name)
    {
        if (address.Find(name) is not { } path)
        {
            return null;
        }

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
