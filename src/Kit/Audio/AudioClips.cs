namespace Lexora.Services;

/// <summary>The clips of one kind, music or effects, by the names that the game plays. Several of one name are its takes.</summary>
/// <param name="kind">What the log calls them.</param>
/// <param name="entries">All that the settings know of this kind.</param>
internal sealed class AudioClips(string kind, Func<List<AudioData>> entries)
{
    private readonly Dictionary<string, List<AudioClipData>> clips = [];

    /// <summary>Loads a name's clips when it is first played, and again as long as none can be had.</summary>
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

    /// <summary>One of the name's takes by chance, and the words with which the log tells which.</summary>
    public (AudioClipData Take, string Told) Pick(string name)
    {
        var takes = clips[name];
        var index = Random.Shared.Next(takes.Count);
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
            // The settings may come from outside, so they reach no file but the game's own.
            return Files.ResolveInside(Files.ContentFolder, path) is { } safe ? new SoundClip(safe) : null;
        }
        catch (Exception exception)
            when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
