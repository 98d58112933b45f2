namespace PlayableLevel.Pages;

/// <summary>Plays the sound files of a page on a separate mixer.</summary>
internal sealed class PageSounds : IDisposable
{
    /// <summary>Max number of sounds at the same time.</summary>
    private const int MaxVoices = 32;

    /// <summary>Seconds in which the sounds fade out after the page has ended.</summary>
    private const double FadeTime = 1;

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

    /// <summary>Starts, changes and stops sounds. Does nothing after <see cref="Dispose"/>.</summary>
    public void ApplyCommands(IEnumerable<PageSoundCommand> commands)
    {
        lock (clips)
        {
            foreach (var (number, file, requestedVolume, loops) in isDisposed ? [] : commands)
            {
                // Mute sounds with an invalid volume. Mixing a NaN or infinite value would silence or distort all other
                // sounds.
                var volume = float.IsFinite(requestedVolume) ? Math.Min(requestedVolume, 1) : 0;
                if (file != null)
                {
                    // Fade in looping sounds, which start with the fading end of the previous repetition.
                    var voice = voices[number] =
                        voices.Count < MaxVoices && Find(file) is { } clip
                            ? Mixer.Play(clip, loops ? 0 : Math.Max(0, volume), loops)
                            : null;
                    voice?.Fade(Math.Max(0, volume));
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

    /// <summary>Returns the voices that have ended since the last call.</summary>
    public int[] TakeEndedVoices()
    {
        int[] ended =
        [
            .. voices.Where(static voice => voice.Value?.IsPlaying != true).Select(static voice => voice.Key),
        ];
        Array.ForEach(ended, number => voices.Remove(number));
        return ended;
    }

    /// <summary>Fades out all sounds, and then closes their files, so that the page's folder can be deleted.</summary>
    public void Dispose()
    {
        lock (clips)
        {
            if (isDisposed)
            {
                return;
            }

            isDisposed = true;
        }

        Mixer.Pause(nameof(PageSounds), FadeTime);
        // Wait a little longer than the fade, because the sound device plays its buffers late.
        Task.Delay(TimeSpan.FromSeconds(FadeTime + 0.2)).ContinueWith(_ => Close(), TaskScheduler.Default);
    }

    private void Close()
    {
        SoundDevice.Remove(Mixer);
        lock (clips)
        {
            Mixer.Clear();
            foreach (var clip in clips.Values)
            {
                clip?.Dispose();
            }
        }
    }

    private SoundClip? Find(string name)
    {
        if (address.FindSound(name) is not { } path)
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
