namespace PlayableLevel.Pages;

/// <summary>What a page plays: sound files of its folder, on a mixer of its own.</summary>
internal sealed class PageSounds : IDisposable
{
    /// <summary>At a time. More are only noise, and work for the mixer.</summary>
    private const int MaxVoices = 32;

    private readonly PageAddress address;
    private readonly Dictionary<string, SoundClip?> clips = [];
    private readonly Dictionary<int, Voice?> voices = [];
    private bool isDisposed;

    public PageSounds(PageAddress address)
    {
        this.address = address;
        SoundDevice.Add(Mixer);
    }

    public Mixer Mixer { get; } = new();

    /// <summary>Does what the page wants. A page that has ended wants nothing any more.</summary>
    public void ApplyCommands(IEnumerable<PageSoundCommand> requests)
    {
        lock (clips)
        {
            foreach (var (number, file, requested, loops) in isDisposed ? [] : requests)
            {
                // What is no number would spoil all that plays beside it.
                var volume = float.IsFinite(requested) ? Math.Min(requested, 1) : 0;
                if (file != null)
                {
                    voices[number] =
                        voices.Count < MaxVoices && Find(file) is { } clip
                            ? Mixer.Play(clip, Math.Max(0, volume), loops)
                            : null;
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
    }

    /// <summary>The voices that have ended since this was asked last.</summary>
    public int[] TakeEndedVoices()
    {
        int[] silent =
        [
            .. voices.Where(static voice => voice.Value?.IsPlaying != true).Select(static voice => voice.Key),
        ];
        Array.ForEach(silent, number => voices.Remove(number));
        return silent;
    }

    /// <summary>Lets go of the files too: the page's folder may be deleted.</summary>
    public void Dispose()
    {
        SoundDevice.Remove(Mixer);
        lock (clips)
        {
            isDisposed = true;
            Mixer.Clear();
            foreach (var clip in clips.Values)
            {
                clip?.Dispose();
            }
        }
    }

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
            catch (Exception exception)
                when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
            {
                Log.Warning(
                    $"[PlayableLevel] Page: the sound {Path.GetFileName(path)} can't be played: {exception.Message}"
                );
            }

            clips[path] = clip;
        }

        return clip;
    }
}
