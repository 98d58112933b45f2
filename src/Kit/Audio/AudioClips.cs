namespace Lexora.Services;

/// <summary>
/// Loads the clips of one kind, music or effects, and finds them by name. If several clips have the same name, one of
/// them is played at random.
/// </summary>
/// <param name="kind">Name of the kind in log messages.</param>
/// <param name="entries">Returns all settings entries of this kind.</param>
internal sealed class AudioClips(string kind, Func<List<AudioData>> entries)
{
    private readonly Dictionary<string, List<AudioClipData>> clips = [];

    /// <summary>Index of the last picked clip of each name.</summary>
    private readonly Dictionary<string, int> lastPicks = [];

    /// <summary>Loads the clips with this name on first use. Retries on the next call if loading fails.</summary>
    public bool LoadOnDemand(string name)
    {
        if (clips.TryGetValue(name, out var loaded) && loaded.Count > 0)
        {
            return true;
        }

        var found = entries().FindAll(entry => entry.Name == name);
        if (found.Count == 0)
        {
            Log.Warning($"[AudioManager] No {kind} config found for: {name}");
            return false;
        }

        found.ForEach(entry => Load(entry, " on-demand"));
        return clips[name].Count > 0;
    }

    public void LoadAll()
    {
        clips.Clear();
        foreach (var entry in entries())
        {
            if (entry.Name.Length > 0)
            {
                Load(entry, "");
            }
        }
    }

    /// <summary>Returns a random clip with this name, and a description of the clip for the log.</summary>
    /// <param name="canRepeat">Whether this can be the same clip as last time, even if there are others.</param>
    public (AudioClipData Clip, string Description) Pick(string name, bool canRepeat = true)
    {
        var takes = clips[name];
        var index =
            !canRepeat && takes.Count > 1 && lastPicks.TryGetValue(name, out var last)
                ? (last + 1 + Random.Shared.Next(takes.Count - 1)) % takes.Count
                : Random.Shared.Next(takes.Count);
        lastPicks[name] = index;
        return (takes[index], $"{name} (clip {index + 1}/{takes.Count})");
    }

    public void DebugList()
    {
        foreach (var (name, takes) in clips)
        {
            Log.Info($"  - {name} ({takes.Count} clips)");
        }
    }

    private void Load(AudioData entry, string when)
    {
        if (!clips.TryGetValue(entry.Name, out var takes))
        {
            clips[entry.Name] = takes = [];
        }

        if (entry.Path.Length == 0)
        {
            return;
        }

        if (TryOpen(entry.Path) is { } clip)
        {
            takes.Add(new(clip, entry));
            Log.Info($"[AudioManager] Loaded {kind}{when}: {entry.Name} from {entry.Path}");
        }
        else
        {
            Log.Warning($"[AudioManager] Failed to load {kind}{when}: {entry.Name} from {entry.Path}");
        }
    }

    private static SoundClip? TryOpen(string path)
    {
        try
        {
            // Remote settings can contain any path. Only open files inside the content folder.
            return Files.ResolveInside(Files.ContentFolder, path) is { } safe ? new SoundClip(safe) : null;
        }
        catch (Exception exception)
            when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
